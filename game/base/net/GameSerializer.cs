namespace Vantor;

/// <summary>Reads the JSON of a server response, and updates the player's data with it.</summary>
public static class GameSerializer
{
    /// <summary>Reads a response and updates the player's data with it. Returns null if the text can't be read.</summary>
    public static T? DeserializeObject<T>(string json, GameUpdateSettings? gameUpdateSettings = null) where T : GameResponseBase =>
        ApplyResponse(ParseResponse<T>(json), gameUpdateSettings);

    /// <summary>Reads a response without changing the player's data. Can be called on any thread.</summary>
    public static ParsedResponse<T> ParseResponse<T>(string json) where T : GameResponseBase
    {
        try
        {
            return new(GameJson.Deserialize<T>(json));
        }
        catch (Exception failure)
        {
            return new(null, new GameSerializeException(json, failure));
        }
    }

    /// <summary>Updates the player's data with a response. Errors are logged and not thrown.</summary>
    public static T? ApplyResponse<T>(ParsedResponse<T> parsedResponse, GameUpdateSettings? gameUpdateSettings) where T : GameResponseBase
    {
        if (parsedResponse.Failure is not null)
        {
            Log.Exception(parsedResponse.Failure, about: "answer");
            return null;
        }

        var response = parsedResponse.Response;
        var updateSettings = gameUpdateSettings ?? new GameUpdateSettings();
        try
        {
            // GameUpdateController updates the player's data when it receives this event
            EventManager.InstanceOrNull?.DispatchEvent(new OnDeserializeGameResponse(response, updateSettings));
        }
        catch (Exception updateError)
        {
            Log.Exception(updateError, about: $"blocks of {typeof(T).Name}");
        }

        return response;
    }
}

/// <summary>A response, or the error if its text couldn't be read.</summary>
public readonly record struct ParsedResponse<T>(T? Response, GameSerializeException? Failure = null) where T : GameResponseBase;

/// <summary>The error that is logged when the text of a response can't be read. Error reports contain the first characters of the text.</summary>
public class GameSerializeException : Exception
{
    const int reportedLength = 100;

    public GameSerializeException(string json, Exception inner) : base(inner.Message, inner)
    {
        if (json.Length > 0)
            Data["json"] = json[..Math.Min(json.Length, reportedLength)];
    }
}
