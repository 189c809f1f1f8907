namespace Vantor;

/// <summary>Turns the text of an answer into its record and has its game-state blocks applied.</summary>
public static class GameSerializer
{
    /// <summary>The record, its blocks applied; null when the text doesn't read.</summary>
    public static T? DeserializeObject<T>(string json, GameUpdateSettings? gameUpdateSettings = null) where T : GameResponseBase =>
        Apply(Parse<T>(json), gameUpdateSettings);

    /// <summary>Reads a text and touches nothing else: also for other threads.</summary>
    public static ParsedAnswer<T> Parse<T>(string json) where T : GameResponseBase
    {
        try
        {
            return new(GameJson.Read<T>(json));
        }
        catch (Exception failure)
        {
            return new(null, new GameSerializeException(json, failure));
        }
    }

    /// <summary>Applies the blocks of an answer that was read; a failure is reported and goes no further.</summary>
    public static T? Apply<T>(ParsedAnswer<T> answer, GameUpdateSettings? gameUpdateSettings) where T : GameResponseBase
    {
        if (answer.Failure is { } failure)
        {
            Log.Exception(failure, "answer");
            return null;
        }
        try
        {
            EventManager.InstanceOrNone?.DispatchEvent(new OnDeserializeGameResponse(answer.Record, gameUpdateSettings ?? new GameUpdateSettings()));
        }
        catch (Exception thrown)
        {
            Log.Exception(thrown, $"blocks of {typeof(T).Name}");
        }
        return answer.Record;
    }
}

/// <summary>An answer that was read, or why it was not.</summary>
public readonly record struct ParsedAnswer<T>(T? Record, GameSerializeException? Failure = null) where T : GameResponseBase;

/// <summary>A text that is no answer; the report carries its beginning.</summary>
public class GameSerializeException : Exception
{
    const int reportedLength = 100;

    public GameSerializeException(string json, Exception inner) : base(inner.Message, inner)
    {
        if (json.Length > 0)
            Data["json"] = json[..Math.Min(json.Length, reportedLength)];
    }
}
