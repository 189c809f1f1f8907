using Microsoft.Data.Sqlite;

namespace Vantor.Server;

/// <summary>An SQL statement that is prepared once and can run many times. Its parameters are called $1, $2…</summary>
sealed class SqlStatement : IDisposable
{
    readonly SqliteCommand command;

    public SqlStatement(SqliteConnection connection, string sql, int parameterCount = 0)
    {
        command = connection.CreateCommand();
        command.CommandText = sql;
        for (var number = 1; number <= parameterCount; number++)
            command.Parameters.Add(new SqliteParameter { ParameterName = $"${number}" });
    }

    /// <summary>Runs a statement that returns no rows.</summary>
    /// <param name="values">The values of the parameters $1, $2…</param>
    public void Execute(params ReadOnlySpan<object?> values) => BindValues(values).ExecuteNonQuery();

    /// <summary>Runs a query, and converts each of its rows with the given function.</summary>
    /// <param name="values">The values of the parameters $1, $2…</param>
    public List<T> ReadRows<T>(Func<SqliteDataReader, T> readRow, params ReadOnlySpan<object?> values)
    {
        using var reader = BindValues(values).ExecuteReader();
        var results = new List<T>();
        while (reader.Read())
            results.Add(readRow(reader));
        return results;
    }

    SqliteCommand BindValues(ReadOnlySpan<object?> values)
    {
        for (var index = 0; index < values.Length; index++)
            command.Parameters[index].Value = values[index] ?? DBNull.Value;
        return command;
    }

    public void Dispose() => command.Dispose();
}
