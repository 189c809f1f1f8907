using System.Text.Json.Nodes;
using Vantor.Analytics;

namespace Tests.Game.Analytics;

/// <summary>Tests the file to which the game writes analytics events, without starting the game.</summary>
public sealed class AnalyticsFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("diary-").FullName;

    string FilePath => Path.Combine(folder, "analytics.jsonl");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Writes one session with an event for each of the given names.</summary>
    void WriteSession(bool hasConsent, params string[] eventNames)
    {
        using var writer = new AnalyticsFileWriter(FilePath, TimeProvider.System, static () => "s1");
        foreach (var name in eventNames)
            writer.LogEvent(name, new AnalyticsParameters()
                .With("text", "ä\"\n")
                .With("nothing", (string?)null)
                .With("number", 0.5)
                .With("store_transaction_id", "secret"));
        writer.SetSendingAllowed(hasConsent);
    }

    [Fact]
    public void Analytics_events_are_held_back_until_the_player_consents()
    {
        WriteSession(hasConsent: false, "early");
        Assert.False(File.Exists(FilePath));

        WriteSession(hasConsent: true, "early", "late");
        var firstEvent = JsonNode.Parse(File.ReadAllLines(FilePath)[0])!;
        Assert.Equal("early", (string?)firstEvent["name"]);
        Assert.Equal("s1", (string?)firstEvent["session"]);

        // the data is complete, except for the transaction's ID, which would prove a purchase
        var data = firstEvent["data"]!.AsObject();
        Assert.Equal("ä\"\n", (string?)data["text"]);
        Assert.Equal("0.5", (string?)data["number"]);
        Assert.True(data.ContainsKey("nothing"));
        Assert.DoesNotContain("secret", File.ReadAllText(FilePath));
    }

    [Fact]
    public void Analytics_file_tolerates_a_cut_line_and_is_replaced_when_full()
    {
        // a new event must not be appended to the line that an interrupted game has left incomplete
        const string wholeLine = """{"name":"whole"}""", cutLine = """{"name":"cut o""";
        File.WriteAllText(FilePath, $"{wholeLine}\n{cutLine}");
        WriteSession(hasConsent: true, "next");
        var lines = File.ReadAllLines(FilePath);
        Assert.Equal(3, lines.Length);
        Assert.Equal(wholeLine, lines[0]);
        Assert.Equal(cutLine, lines[1]);
        Assert.Equal("next", (string?)JsonNode.Parse(lines[2])!["name"]);

        // a file of more than 8 MB gets another name, and a new one begins
        const int megabyte = 1 << 20;
        using (var file = new FileStream(FilePath, FileMode.Append))
            file.SetLength(9 * megabyte);
        WriteSession(hasConsent: true, "first event of the new file");
        Assert.Single(File.ReadAllLines(FilePath));
        var oldFile = new FileInfo(Path.Combine(folder, "analytics.old.jsonl"));
        Assert.True(oldFile.Length > 8 * megabyte);
    }

    [Fact]
    public void Unwritable_analytics_file_causes_only_one_warning()
    {
        // no file can be written where a folder has the same name
        Directory.CreateDirectory(FilePath);
        var warningCount = 0;

        // the writer tries to write twice: after half a second, and at its end
        Log.MessageWritten += CountWarning;
        using (var writer = new AnalyticsFileWriter(FilePath, TimeProvider.System, static () => ""))
        {
            writer.SetSendingAllowed(true);
            writer.LogEvent("one", null);
            Thread.Sleep(800);
            writer.LogEvent("two", null);
        }

        Log.MessageWritten -= CountWarning;
        Assert.Equal(1, warningCount);

        void CountWarning(LogLevel level, string text, Exception? failure)
        {
            if (text.Contains("analytics file can't be written"))
                warningCount++;
        }
    }

    /// <summary>Writes events without end. Runs in a process of its own, which the test below kills.</summary>
    internal static void WriteUntilKilled(string folder)
    {
        var path = Path.Combine(folder, "analytics.jsonl");
        using var writer = new AnalyticsFileWriter(path, TimeProvider.System, static () => "");
        writer.SetSendingAllowed(true);
        LogEvent(0);
        SpinWait.SpinUntil(() => File.Exists(path));
        LogEvent(1);

        // tells the test that the file exists
        Console.WriteLine("written");
        for (var number = 2; ; number++)
        {
            LogEvent(number);
            if (number % 100 == 0)
                Thread.Sleep(1);
        }

        void LogEvent(int number) => writer.LogEvent($"{number}", new AnalyticsParameters().With("text", new string('x', 200)));
    }

    [Fact]
    public void Killing_the_game_cuts_at_most_the_last_analytics_line()
    {
        for (var repetition = 0; repetition < ProcessKiller.RepetitionCount; repetition++)
        {
            // the events are written about every half second, so the process is killed at different moments around it
            ProcessKiller.KillWhileWriting("diary", folder, milliseconds: 480 + repetition * 7 % 60);
            WriteSession(hasConsent: true, "next session");
            Assert.Contains("\"next session\"", File.ReadLines(FilePath).Last());
        }

        var cutLineCount = File.ReadLines(FilePath).Count(static line => !IsValidJson(line));
        Assert.InRange(cutLineCount, 0, ProcessKiller.RepetitionCount);
    }

    static bool IsValidJson(string line)
    {
        try
        {
            JsonNode.Parse(line);
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
