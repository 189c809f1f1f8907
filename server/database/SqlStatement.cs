using Microsoft.Data.Sqlite;

namespace Vantor.Server;

/// <summary>One SQL statement, prepared once; its values are bound as $1, $2…</summary>
sealed class SqlStatement : IDisposable
{
    readonly SqliteCommand command;

    public SqlStatement(SqliteConnection connection, string sql, int values)
    {
        command = connection.CreateCommand();
        command.CommandText = sql;
        for (var number = 1; number <= values; number++)
            command.Parameters.Add(new SqliteParameter { ParameterName = $"${number}" });
    }

    public void Run(params ReadOnlySpan<object?> values) => Bind(values).ExecuteNonQuery();

    public List<T> Read<T>(Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        using var reader = Bind(values).ExecuteReader();
        var found = new List<T>();
        while (reader.Read())
            found.Add(read(reader));
        return found;
    }

    SqliteCommand Bind(ReadOnlySpan<object?> values)
    {
        for (var index = 0; index < values.Length; index++)
            command.Parameters[index].Value = values[index] ?? DBNull.Value;
        return command;
    }

    public void Dispose() => command.Dispose();
}
