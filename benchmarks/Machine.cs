using Microsoft.Data.Sqlite;

namespace Bench;

/// <summary>Times a short piece of work that never changes, whatever becomes of the game.</summary>
static class Machine
{
    const int Rounds = 5, Leaves = 20_000, Numbers = 300_000, Notes = 200;

    /// <summary>Milliseconds that the piece takes on the machine where the limits were set.</summary>
    const double Usual = 102;

    /// <summary>How many times as long the piece takes here and now; a faster machine counts like that one, since nobody likes to wait longer on it.</summary>
    public static double Slowness() => Math.Max(1, Math.Round((Paint() + Count() + Write()) / Usual, 1));

    /// <summary>Strews leaves over a window.</summary>
    static double Paint()
    {
        using var device = Table.OpenWindow();
        using var leaf = device.CreateTexture(64, 64);
        leaf.Update([.. Enumerable.Range(0, 64 * 64 * 4).Select(static at => (byte)(at % 97))], 64 * 4, 0, 0, 64, 64);
        device.BeginFrame();
        return Time(() =>
        {
            for (var index = 0; index < Leaves; index++)
                device.Draw(new Quad(leaf, new(Vector2.Zero, new(40)), Matrix3x2.CreateRotation(index) * Matrix3x2.CreateTranslation(index * 7 % device.Width, index * 3 % device.Height), Colour.White));
            device.Capture();
        });
    }

    /// <summary>Throws numbers and sorts them.</summary>
    static double Count()
    {
        var numbers = new double[Numbers];
        return Time(() =>
        {
            var seed = 1u;
            foreach (ref var number in numbers.AsSpan())
                number = Math.Sqrt(seed = seed * 1664525 + 1013904223);
            Array.Sort(numbers);
        });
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
