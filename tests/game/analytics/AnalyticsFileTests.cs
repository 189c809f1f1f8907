using System.Text.Json.Nodes;
using Vantor.Analytics;

namespace Tests.Game.Analytics;

/// <summary>Tests the file to which the game writes analytics events, without starting the game.</summary>
public sealed class AnalyticsFileTests : IDisposable
{
    const string SessionId = "session 1";

    // values of the events that WriteSession writes
    const string TextWithSpecialCharacters = "ä\"\n", TransactionId = "proof of purchase";

    readonly string folder = Directory.CreateTempSubdirectory("analytics-").FullName;

    string FilePath => Path.Combine(folder, "analytics.jsonl");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Writes a session with these events. The player accepts or refuses the analytics only afterwards.</summary>
    void WriteSession(bool hasConsent, params string[] eventNames)
    {
        using var writer = new AnalyticsFileWriter(FilePath, TimeProvider.System, findSession: static () => SessionId);
        foreach (var name in eventNames)
            writer.LogEvent(name, CreateParameters());
        writer.SetSendingAllowed(hasConsent);
    }

    static AnalyticsParameters CreateParameters() => new AnalyticsParameters()
        .With("text", TextWithSpecialCharacters)
        .With("nothing", (string?)null)
        .With("number", 0.5)
        .With("store_transaction_id", TransactionId);

    [Fact]
    public void Analytics_events_are_held_back_until_the_player_consents()
    {
        // if the player refuses, nothing is written
        WriteSession(hasConsent: false, "refused event");
        Assert.False(File.Exists(FilePath));

        // if the player accepts, the earlier events of the same session are written too
        WriteSession(hasConsent: true, "first event", "second event");
        var firstEvent = JsonNode.Parse(File.ReadAllLines(FilePath)[0])!;
        Assert.Equal("first event", (string?)firstEvent["name"]);
        Assert.Equal(SessionId, (string?)firstEvent["session"]);

        // the data is complete, except for the transaction's ID, which would prove a purchase
        var data = firstEvent["data"]!.AsObject();
        Assert.Equal(TextWithSpecialCharacters, (string?)data["text"]);
        Assert.Equal("0.5", (string?)data["number"]);
        Assert.True(data.ContainsKey("nothing"));
        Assert.DoesNotContain(TransactionId, File.ReadAllText(FilePath));
    }

    [Fact]
    public void Analytics_file_tolerates_a_cut_line_and_is_replaced_when_full()
    {
        // an interrupted game has left its last line incomplete
        const string wholeLine = """{"name":"whole"}""", cutLine = """{"name":"cut o""";
        File.WriteAllText(FilePath, $"{wholeLine}\n{cutLine}");

        // the next event must be on a line of its own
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
        Log.MessageWritten += CountWarning;
        using (var writer = new AnalyticsFileWriter(FilePath, TimeProvider.System, findSession: static () => ""))
        {
            writer.SetSendingAllowed(true);

            // the writer tries to write this event after half a second
            writer.LogEvent("one", parameters: null);
            Thread.Sleep(800);

            // it tries to write this one when it is disposed
            writer.LogEvent("two", parameters: null);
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
        using var writer = new AnalyticsFileWriter(path, TimeProvider.System, findSession: static () => "");
        writer.SetSendingAllowed(true);

        // waits until the file exists, which an earlier process may already have created
        LogEvent(0);
        SpinWait.SpinUntil(() => File.Exists(path));

        // half a second after this event, the writer writes all following ones together, and the test kills the process
        LogEvent(1);
        Console.WriteLine("written");
        for (var number = 2; ; number++)
        {
            LogEvent(number);

            // keeps the number of events low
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
            // the process writes its events after half a second, and is killed at different moments around this time
            var milliseconds = 480 + repetition * 7 % 60;
            ProcessKiller.KillWhileWriting("analytics", folder, milliseconds);

            // the next session must begin on a line of its own
            WriteSession(hasConsent: true, "next session");
            Assert.Contains("\"next session\"", File.ReadLines(FilePath).Last());
        }

        // each killed process may have cut one line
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
