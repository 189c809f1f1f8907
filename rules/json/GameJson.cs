using System.Runtime.InteropServices;
using System.Text.Encodings.Web;
using System.Text.Json.Serialization.Metadata;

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
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { FormerlyAttribute.ReadFormerNames } },
    };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, Options);

    static readonly JsonSerializerOptions withoutNulls = new(Options) { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    /// <summary>What a request says: a member that has no value stays away.</summary>
    public static string WriteRequest(object request) => JsonSerializer.Serialize(request, request.GetType(), withoutNulls);

    static readonly JsonSerializerOptions withoutHoles = new(Options) { RespectNullableAnnotations = true };

    /// <summary>A piece of the settings or a request as its record. Fails for a null where a value belongs, also inside a list: whoever reads the record counts on it.</summary>
    public static T? ReadWhole<T>(JsonElement json) => HasHole(json)
        ? throw new JsonException("a list holds a null")
        : json.Deserialize<T>(withoutHoles);

    static bool HasHole(JsonElement json)
    {
        // few of them hold any null
        if (JsonMarshal.GetRawUtf8Value(json).IndexOf("null"u8) < 0)
            return false;
        return json.ValueKind switch
        {
            JsonValueKind.Array => json.EnumerateArray().Any(static entry => entry.ValueKind == JsonValueKind.Null || HasHole(entry)),
            JsonValueKind.Object => json.EnumerateObject().Any(static member => HasHole(member.Value)),
            _ => false,
        };
    }

    /// <summary>The value, or null for an empty text; a text that does not fit fails.</summary>
    public static T? Read<T>(string text) => text.Length == 0 ? default : JsonSerializer.Deserialize<T>(text, Options);
}
