using System.Buffers;

namespace Vantor.Server;

/// <summary>One request on its way through the server.</summary>
public sealed class Call(IHeaderDictionary headers, byte[] body, DateTime now)
{
    /// <summary>Refuses null where an operation counts on a value.</summary>
    static readonly JsonSerializerOptions options = CreateOptions();

    static JsonSerializerOptions CreateOptions()
    {
        var options = GameJson.Create();
        options.RespectNullableAnnotations = true;
        return options;
    }

    public DateTime Now => now;

    /// <summary>The caller showed the staff's key besides his own token.</summary>
    public bool IsStaff { get; init; }

    public string Header(string name) => headers[name].ToString();

    public T ReadBody<T>() where T : class => Read<T>(body);

    /// <summary>The parameters of a GET travel as headers, one for each field of its record.</summary>
    public T ReadHeaders<T>() where T : class
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(buffer))
        {
            writer.WriteStartObject();
            foreach (var field in GameJson.Options.GetTypeInfo(typeof(T)).Properties)
                if (headers.TryGetValue(field.Name, out var value))
                    if (field.PropertyType == typeof(bool))
                        writer.WriteBoolean(field.Name, bool.TryParse(value, out var isSo) && isSo);
                    else
                        writer.WriteString(field.Name, value.ToString());
            writer.WriteEndObject();
        }
        return Read<T>(buffer.WrittenSpan);
    }

    static T Read<T>(ReadOnlySpan<byte> json) where T : class
    {
        try
        {
            return (json.IsEmpty ? null : JsonSerializer.Deserialize<T>(json, options))
                ?? throw Refusal.Unreadable("The request is empty");
        }
        catch (JsonException failure)
        {
            throw Refusal.Unreadable($"The request can't be read: {failure.Message}");
        }
    }
}
