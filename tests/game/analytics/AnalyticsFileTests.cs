using System.Text.Json.Nodes;
using Vantor.Analytics;

namespace Tests.Game.Analytics;

public sealed class AnalyticsFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("diary-").FullName;

    string FilePath => Path.Combine(folder, "analytics.jsonl");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Writes one session with an event for each of the given names.</summary>
    void WriteSession(bool hasConsent, params string[] eventNames)
    {
        using var diary = new AnalyticsFileWriter(FilePath, TimeProvider.System, static () => "s1");
        foreach (var name in eventNames)
            diary.LogEvent(name,
                new AnalyticsParameters().With("text", "ä\"\n").With("nothing", (string?)null).With("number", 0.5).With("store_transaction_id", "secret"));
        diary.SetSendingAllowed(hasConsent);
    }

    [Fact]
    public void Analytics_events_are_held_back_until_the_player_consents()
    {
        WriteSession(hasConsent: false, "early");
        Assert.False(File.Exists(FilePath));
        WriteSession(hasConsent: true, "early", "late");
        var line = JsonNode.Parse(File.ReadAllLines(FilePath)[0])!;
        Assert.Equal("early", (string?)line["name"]);
        Assert.Equal("s1", (string?)line["session"]);
        Assert.Equal("ä\"\n", (string?)line["data"]!["text"]);
        Assert.Equal("0.5", (string?)line["data"]!["number"]);
        Assert.True(line["data"]!.AsObject().ContainsKey("nothing"));
        Assert.DoesNotContain("secret", File.ReadAllText(FilePath));
    }

    [Fact]
    public void Analytics_file_tolerates_a_cut_line_and_is_replaced_when_full()
    {
        File.WriteAllText(FilePath, """{"name":"whole"}""" + "\n{\"name\":\"cut o");
        WriteSession(hasConsent: true, "next");
        Assert.Equal(["whole", "", "next"], File.ReadAllLines(FilePath).Select(static line =>
        {
            try { return (string?)JsonNode.Parse(line)!["name"] ?? ""; }
            catch (JsonException) { return ""; }
        }));
        using (var file = new FileStream(FilePath, FileMode.Append))
            file.SetLength(9 << 20);
        WriteSession(hasConsent: true, "fresh");
        Assert.Single(File.ReadAllLines(FilePath));
        Assert.True(new FileInfo(Path.Combine(folder, "analytics.old.jsonl")).Length > 8 << 20);
    }

    [Fact]
    public void Unwritable_analytics_file_causes_only_one_warning()
    {
        Directory.CreateDirectory(FilePath);
        var warnings = 0;

        void Count(LogLevel level, string text, Exception? failure) => warnings += text.Contains("analytics file can't be written") ? 1 : 0;

        Log.MessageWritten += Count;
        using (var diary = new AnalyticsFileWriter(FilePath, TimeProvider.System, static () => ""))
        {
            diary.SetSendingAllowed(true);
            diary.LogEvent("one", null);
            Thread.Sleep(800);
            diary.LogEvent("two", null);
        }

        Log.MessageWritten -= Count;
        Assert.Equal(1, warnings);
    }

    internal static void WriteUntilKilled(string folder)
    {
        var path = Path.Combine(folder, "analytics.jsonl");
        using var diary = new AnalyticsFileWriter(path, TimeProvider.System, static () => "");
        diary.SetSendingAllowed(true);
        for (var number = 0; ; number++)
        {
            diary.LogEvent($"{number}", new AnalyticsParameters().With("text", new string('x', 200)));
            if (number % 100 == 0)
                Thread.Sleep(1);
            if (number == 0)
                SpinWait.SpinUntil(() => File.Exists(path));
            if (number == 1)
                Console.WriteLine("written");
        }
    }

    [Fact]
    public void Killing_the_game_cuts_at_most_the_last_analytics_line()
    {
        for (var time = 0; time < ProcessKiller.RepetitionCount; time++)
        {
            ProcessKiller.KillWhileWriting("diary", folder, milliseconds: 480 + time * 7 % 60);
            WriteSession(hasConsent: true, "evening");
            Assert.Contains("\"evening\"", File.ReadLines(FilePath).Last());
        }

        var cut = 0;
        foreach (var line in File.ReadLines(FilePath))
            try { JsonNode.Parse(line); }
            catch (JsonException) { cut++; }

        Assert.InRange(cut, 0, ProcessKiller.RepetitionCount);
    }
}
