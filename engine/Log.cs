using System.Collections.Concurrent;

namespace Engine;

/// <summary>The engine's log: warnings, errors and exceptions, each line once, to the console and to whoever listens.</summary>
public static class Log
{
    /// <summary>Hears every line; the crash reporter and the tests listen here.</summary>
    public static event Action<LogLevel, string, Exception?>? Written;

    /// <summary>Whoever only plays reads nothing but errors in his console; listeners still hear all.</summary>
    public static bool TellsErrorsOnly { get; set; }

    public static void Info(string text) => Write(LogLevel.Info, text, null);

    public static void Warning(string text) => Write(LogLevel.Warning, text, null);

    public static void Error(string text) => Write(LogLevel.Error, text, null);

    public static void Exception(Exception failure, string? about = null) =>
        Write(LogLevel.Exception, about is null ? failure.Message : $"{about}: {failure.Message}", failure);

    static readonly ConcurrentDictionary<string, int> warnings = new();

    static void Write(LogLevel level, string text, Exception? failure)
    {
        if (level >= LogLevel.Error || !TellsErrorsOnly)
            Tell(level, text, failure);
        Written?.Invoke(level, text, failure);
    }

    static void Tell(LogLevel level, string text, Exception? failure)
    {
        if (level == LogLevel.Info)
            Console.Out.WriteLine(text);
        else if (level == LogLevel.Warning)
            WriteWarning(text, warnings.AddOrUpdate(text, 1, static (_, times) => times + 1));
        else
            Console.Error.WriteLine(failure is null ? $"{level}: {text}" : $"{level}: {text}\n{failure}");
    }

    /// <summary>One that comes again and again is only counted, so that it doesn't hide the others.</summary>
    static void WriteWarning(string text, int times)
    {
        if (times == 1)
            Console.Error.WriteLine($"{LogLevel.Warning}: {text}");
        else if (times is 10 or 100 or 1000 or 10000)
            Console.Error.WriteLine($"{LogLevel.Warning}: {text} ({times} times)");
    }
}

public enum LogLevel
{
    Info,
    Warning,
    Error,
    Exception,
}
