using System.Text.Encodings.Web;

namespace Vantor;

/// <summary>The one way in which records become JSON and come back: in requests, answers, settings and saves.</summary>
public static class GameJson
{
    public static readonly JsonSerializerOptions Options = Create();

    /// <summary>Options to build on; whoever changes them keeps them for himself.</summary>
    public static JsonSerializerOptions Create() => new()
    {
        IncludeFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        PropertyNameCaseInsensitive = true,
        Converters = { new EnumConverterFactory() },
    };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, Options);

    static readonly JsonSerializerOptions withoutNulls = new(Options) { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    /// <summary>What a request says: a member that has no value stays away.</summary>
    public static string WriteRequest(object request) => JsonSerializer.Serialize(request, request.GetType(), withoutNulls);

    /// <summary>The value, or null for an empty text; a text that does not fit fails.</summary>
    public static T? Read<T>(string text) => text.Length == 0 ? default : JsonSerializer.Deserialize<T>(text, Options);
}
