using System.Runtime.InteropServices;
using System.Text.Encodings.Web;
using System.Text.Json.Serialization.Metadata;

namespace Vantor;

/// <summary>Converts records to JSON and back. Requests, answers, settings and stored data all use these methods.</summary>
public static class GameJson
{
    public static readonly JsonSerializerOptions Options = Create();

    /// <summary>Creates new options, which the caller can change.</summary>
    public static JsonSerializerOptions Create() => new()
    {
        IncludeFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        PropertyNameCaseInsensitive = true,
        Converters = { new EnumConverterFactory() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { FormerlyAttribute.ReadFormerNames } },
    };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, Options);

    static readonly JsonSerializerOptions withoutNulls = new(Options) { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    /// <summary>Converts a request to JSON. Members that are null are left out.</summary>
    public static string WriteRequest(object request) => JsonSerializer.Serialize(request, request.GetType(), withoutNulls);

    static readonly JsonSerializerOptions withoutHoles = new(Options) { RespectNullableAnnotations = true };

    /// <summary>Converts settings or a request to a record. Throws if there is a null where the record requires a value, even within a list.</summary>
    public static T? ReadWhole<T>(JsonElement json) => HasHole(json)
        ? throw new JsonException("a list holds a null")
        : json.Deserialize<T>(withoutHoles);

    static bool HasHole(JsonElement json)
    {
        // Most JSON contains no null, so this quick search is usually enough.
        if (JsonMarshal.GetRawUtf8Value(json).IndexOf("null"u8) < 0)
            return false;
        return json.ValueKind switch
        {
            JsonValueKind.Array => json.EnumerateArray().Any(static entry => entry.ValueKind == JsonValueKind.Null || HasHole(entry)),
            JsonValueKind.Object => json.EnumerateObject().Any(static member => HasHole(member.Value)),
            _ => false,
        };
    }

    /// <summary>Returns null if the text is empty. Throws if it can't be converted.</summary>
    public static T? Read<T>(string text) => text.Length == 0 ? default : JsonSerializer.Deserialize<T>(text, Options);
}
