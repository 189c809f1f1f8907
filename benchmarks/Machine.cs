using Microsoft.Data.Sqlite;

namespace Bench;

/// <summary>Times a short piece of work that never changes. Nothing of the game takes part: what slows that down would move its limits too.</summary>
static class Machine
{
    const int Rounds = 5, Piles = 8, Numbers = 300_000, Notes = 200;

    /// <summary>Milliseconds that the piece takes on the machine where the limits were set.</summary>
    const double Usual = 68;

    /// <summary>How many times as long the piece takes here and now; a faster machine counts like that one, since nobody likes to wait longer on it.</summary>
    public static double Slowness() => Math.Max(1, Math.Round((Sort(1) + Sort(Piles) + Write()) / Usual, 1));

    /// <summary>Throws numbers and sorts them; the cores share the piles, as they share a picture that the processor draws.</summary>
    static double Sort(int count)
    {
        var piles = Enumerable.Range(0, count).Select(static _ => new double[Numbers]).ToArray();
        return Time(() => Parallel.ForEach(piles, static numbers =>
        {
            var seed = 1u;
            foreach (ref var number in numbers.AsSpan())
                number = Math.Sqrt(seed = seed * 1664525 + 1013904223);
            Array.Sort(numbers);
        }));
    }

    /// <summary>Writes notes into a file, one by one.</summary>
    static double Write()
    {
        var folder = Directory.CreateTempSubdirectory("bench-");
        try
        {
            using var file = new SqliteConnection($"Data Source={Path.Combine(folder.FullName, "notes.db")};Pooling=False");
            file.Open();
            Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; CREATE TABLE notes (id INTEGER PRIMARY KEY, text TEXT)");
            return Time(() =>
            {
                for (var index = 0; index < Notes; index++)
                    Run("INSERT INTO notes (text) VALUES (hex(zeroblob(2000)))");
            });

            void Run(string text)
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

    static double Time(Action work) => Table.Nanoseconds(1, _ => work(), Rounds) / 1e6;
}
