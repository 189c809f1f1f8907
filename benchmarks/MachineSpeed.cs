using Microsoft.Data.Sqlite;

namespace Bench;

/// <summary>Measures how fast this machine is, with a fixed piece of work. It uses no code of the game, because a slower game must not raise its own
/// limits.</summary>
static class MachineSpeed
{
    const int Rounds = 5, ArrayCount = 8, ArrayLength = 300_000, RowCount = 200;

    /// <summary>The milliseconds that the work takes on the machine on which the limits were set.</summary>
    const double ReferenceMilliseconds = 68;

    /// <summary>Returns how many times longer the work takes than on the reference machine. The result is never below 1, so that a faster machine doesn't lower
    /// the limits.</summary>
    public static double GetSlowdown() =>
        Math.Max(1, Math.Round((MeasureSorting(1) + MeasureSorting(ArrayCount) + MeasureWriting()) / ReferenceMilliseconds, 1));

    /// <summary>Returns the milliseconds that it takes to sort arrays of random numbers. The arrays are spread over all cores, as in software
    /// rendering.</summary>
    static double MeasureSorting(int arrayCount)
    {
        var arrays = Enumerable.Range(0, arrayCount).Select(static _ => new double[ArrayLength]).ToArray();
        return MeasureMilliseconds(() => Parallel.ForEach(arrays, static numbers =>
        {
            // a linear congruential generator, which creates the same random numbers each time
            var randomNumber = 1u;
            foreach (ref var number in numbers.AsSpan())
            {
                randomNumber = randomNumber * 1664525 + 1013904223;
                number = Math.Sqrt(randomNumber);
            }

            Array.Sort(numbers);
        }));
    }

    /// <summary>Returns the milliseconds that it takes to insert rows into a new database file, one by one.</summary>
    static double MeasureWriting()
    {
        var folder = Directory.CreateTempSubdirectory("bench-");
        try
        {
            using var file = new SqliteConnection($"Data Source={Path.Combine(folder.FullName, "notes.db")};Pooling=False");
            file.Open();
            RunSql("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; CREATE TABLE notes (id INTEGER PRIMARY KEY, text TEXT)");
            return MeasureMilliseconds(() =>
            {
                // each row contains a text of 4,000 zeros
                for (var index = 0; index < RowCount; index++)
                    RunSql("INSERT INTO notes (text) VALUES (hex(zeroblob(2000)))");
            });

            void RunSql(string text)
            {
                using var command = file.CreateCommand();
                command.CommandText = text;
                command.ExecuteNonQuery();
            }
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static double MeasureMilliseconds(Action work) => FigureRunner.MeasureNanoseconds(1, _ => work(), Rounds) / 1e6;
}
