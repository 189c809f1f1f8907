using System.Runtime.InteropServices;
using System.Text.Encodings.Web;
using System.Text.Json.Serialization.Metadata;

namespace Vantor;

/// <summary>Converts records to JSON and back. All requests, answers, settings and stored data use this class.</summary>
public static class GameJson
{
    public static readonly JsonSerializerOptions Options = CreateOptions();

    /// <summary>Creates a new set of options for the JSON converter, which the caller can change.</summary>
    public static JsonSerializerOptions CreateOptions()
    {
        var typeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { FormerNameAttribute.AcceptFormerNames } };
        return new()
        {
            IncludeFields = true,
            Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
            PropertyNameCaseInsensitive = true,
            Converters = { new EnumJsonConverterFactory() },
            TypeInfoResolver = typeInfoResolver,
        };
    }

    public static string Serialize<T>(T value) => JsonSerializer.Serialize(value, Options);

    static readonly JsonSerializerOptions requestOptions = new(Options) { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    /// <summary>Converts a request to JSON. Fields that are null are left out.</summary>
    public static string SerializeRequestOmittingNulls(object request) => JsonSerializer.Serialize(request, request.GetType(), requestOptions);

    static readonly JsonSerializerOptions strictOptions = new(Options) { RespectNullableAnnotations = true };

    /// <summary>Converts the JSON of settings or a request to a record.
    /// Throws if it contains null where the record requires a value, or a null in a list.</summary>
    public static T? DeserializeRejectingInvalidNulls<T>(JsonElement json)
    {
        if (HasListWithNull(json))
            throw new JsonException("a list contains null");
        return json.Deserialize<T>(strictOptions);
    }

    /// <summary>Checks whether any list in the JSON contains null. Members of objects may be null here.</summary>
    static bool HasListWithNull(JsonElement json)
    {
        // most JSON contains no null, and a search for this text shows it faster than a check of each value
        var containsTextNull = JsonMarshal.GetRawUtf8Value(json).IndexOf("null"u8) >= 0;
        if (!containsTextNull)
            return false;

        return json.ValueKind switch
        {
            JsonValueKind.Array => json.EnumerateArray().Any(static entry => entry.ValueKind == JsonValueKind.Null || HasListWithNull(entry)),
            JsonValueKind.Object => json.EnumerateObject().Any(static member => HasListWithNull(member.Value)),
            _ => false,
        };
    }

    /// <summary>Converts JSON to a record. Returns null if the text is empty, and throws if it can't be converted.</summary>
    public static T? Deserialize<T>(string text) => text.Length == 0 ? default : JsonSerializer.Deserialize<T>(text, Options);
}
