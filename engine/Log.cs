using System.Collections.Concurrent;

namespace Engine;

/// <summary>The engine's log. Writes messages to the console and passes them to the listeners of <see cref="MessageWritten"/>.</summary>
public static class Log
{
    /// <summary>Raised for every message, even if the console doesn't show it. The crash reporter and the tests listen.</summary>
    public static event Action<LogLevel, string, Exception?>? MessageWritten;

    /// <summary>True if the console shows errors only, as in a player's game. <see cref="MessageWritten"/> is still raised for all messages.</summary>
    public static bool ConsoleShowsErrorsOnly { get; set; }

    public static void Info(string text) => Write(LogLevel.Info, text, null);

    /// <param name="showsOnConsole">False for a warning that is usually harmless.</param>
    public static void Warning(string text, bool showsOnConsole = true) => Write(LogLevel.Warning, text, null, showsOnConsole);

    public static void Error(string text) => Write(LogLevel.Error, text, null);

    public static void Exception(Exception failure, string? about = null) =>
        Write(LogLevel.Exception, about is null ? failure.Message : $"{about}: {failure.Message}", failure);

    static readonly ConcurrentDictionary<string, int> warningCounts = new();

    static void Write(LogLevel level, string text, Exception? failure, bool showsOnConsole = true)
    {
        var isHidden = ConsoleShowsErrorsOnly && level < LogLevel.Error;
        if (showsOnConsole && !isHidden)
            WriteToConsole(level, text, failure);
        MessageWritten?.Invoke(level, text, failure);
    }

    static void WriteToConsole(LogLevel level, string text, Exception? failure)
    {
        switch (level)
        {
            case LogLevel.Info:
                Console.Out.WriteLine(text);
                break;
            case LogLevel.Warning:
                var occurrences = warningCounts.AddOrUpdate(text, addValue: 1, static (_, previousCount) => previousCount + 1);
                WriteWarning(text, occurrences);
                break;
            default:
                Console.Error.WriteLine(failure is null ? $"{level}: {text}" : $"{level}: {text}\n{failure}");
                break;
        }
    }

    /// <summary>Writes a warning to the console when it occurs for the 1st, 10th, 100th, 1000th and 10000th time. A frequent warning would otherwise hide
    /// other messages.</summary>
    static void WriteWarning(string text, int occurrences)
    {
        if (occurrences == 1)
            Console.Error.WriteLine($"{LogLevel.Warning}: {text}");
        else if (occurrences is 10 or 100 or 1000 or 10000)
            Console.Error.WriteLine($"{LogLevel.Warning}: {text} ({occurrences} times)");
    }
}

public enum LogLevel
{
    Info,
    Warning,
    Error,
    Exception,
}
