import Database from 'libsql'
import { DataFolderError } from './dataFolder'
import { STEPS } from './schema'

export type Value = string | number | null
export type Row = Record<string, Value>

/** A `like` pattern, with a backslash as its escape sign, that finds the text wherever it stands. */
export const containing = (text: string) => `%${text.replace(/[%_\\]/g, '\\$&')}%`

export class Store {
  private readonly database: Database.Database
  private readonly statements = new Map<string, Database.Statement>()

  constructor(path: string, steps = STEPS) {
    try {
      this.database = new Database(path)
      // A step may make a table anew that others refer to.
      this.database.exec('pragma journal_mode = wal; pragma foreign_keys = off;')
      this.bringUpToDate(steps)
      this.database.exec('pragma foreign_keys = on;')
    } catch (error) {
      const { message } = error as Error
      throw new DataFolderError(
        `${path} can't be read as a database (${message}). Choose another folder with DATA_DIR.`,
      )
    }
  }

  private bringUpToDate(steps: string[]) {
    const { user_version: done } = this.get<{ user_version: number }>('pragma user_version')!
    steps
      .slice(done)
      .forEach((step, index) =>
        this.together(() => this.database.exec(`${step}; pragma user_version = ${done + index + 1};`)),
      )
  }

  get<Found extends object = Row>(sql: string, ...values: Value[]): Found | undefined {
    const row = this.ask(sql, (statement) => statement.get(...values)) as (Found & { _metadata?: unknown }) | undefined
    // The driver notes there how long it took: no column.
    if (row) delete row._metadata
    return row
  }

  all<Found extends object = Row>(sql: string, ...values: Value[]): Found[] {
    return this.ask(sql, (statement) => statement.all(...values)) as Found[]
  }

  /** How many rows there are. `from` begins with the table. */
  count(from: string, ...values: Value[]): number {
    return this.get<{ rows: number }>(`select count(*) as rows from ${from}`, ...values)!.rows
  }

  /** Gives the id of the row that an insert made. */
  run(sql: string, ...values: Value[]): { id: number; changes: number } {
    const { lastInsertRowid, changes } = this.ask(sql, (statement) => statement.run(...values))
    return { id: Number(lastInsertRowid), changes }
  }

  /** Gives the new row's id. `or`: what becomes of it when there is such a row already. */
  insert(table: string, row: Row, or: '' | 'or ignore' | 'or replace' = ''): number {
    const names = Object.keys(row)
    return this.run(
      `insert ${or} into ${table} (${names.join(', ')}) values (${names.map(() => '?').join(', ')})`,
      ...Object.values(row),
    ).id
  }

  /** `id`: the row's number, also where its column bears another name, such as `user_id`. */
  update(table: string, id: number, row: Row) {
    const columns = Object.keys(row).map((name) => `${name} = ?`)
    if (columns.length) this.run(`update ${table} set ${columns.join(', ')} where rowid = ?`, ...Object.values(row), id)
  }

  /** All of it is stored, or nothing. */
  together<Result>(work: () => Result): Result {
    if (this.database.inTransaction) return work()
    this.database.exec('begin')
    try {
      const result = work()
      this.database.exec('commit')
      return result
    } catch (error) {
      // A full disk has ended it by itself.
      if (this.database.inTransaction) this.database.exec('rollback')
      throw error
    }
  }

  /** For what is only noted beside an answer: on a full disk that is left out, and the answer is given all the same. */
  note(work: () => unknown) {
    try {
      work()
    } catch (error) {
      if ((error as { code?: string }).code !== 'SQLITE_FULL') throw error
    }
  }

  close() {
    this.statements.clear()
    try {
      // Brings all data into the one file.
      this.database.exec('pragma wal_checkpoint(truncate); pragma journal_mode = delete;')
    } catch {
      // Somebody else has it open: the last one does that.
    }
    this.database.close()
  }

  private ask<Answer>(sql: string, question: (statement: Database.Statement) => Answer): Answer {
    let statement = this.statements.get(sql)
    if (!statement) this.statements.set(sql, (statement = this.database.prepare(sql)))
    try {
      return question(statement)
    } catch (error) {
      // The driver never finishes a statement that has failed: every later question would fail, too.
      this.statements.delete(sql)
      throw error
    }
  }
}
