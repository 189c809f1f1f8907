using System.Buffers;

namespace Vantor.Server;

/// <summary>An HTTP request, with the time when it arrived.</summary>
public sealed class ApiRequest(IHeaderDictionary headers, byte[] body, DateTime now)
{
    public DateTime ArrivalTime => now;

    /// <summary>True when the request carries the staff key.</summary>
    public bool IsFromStaff { get; init; }

    public string GetHeader(string name) => headers[name].ToString();

    public T ReadBody<T>() where T : class => ReadJson<T>(body);

    /// <summary>Reads the parameters of a GET request. They are sent as headers, one for each field of the request type.</summary>
    public T ReadHeaders<T>() where T : class
    {
        // converts the headers to JSON first, so that they are checked in the same way as the body of other requests
        var json = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(json))
        {
            writer.WriteStartObject();
            foreach (var field in GameJson.Options.GetTypeInfo(typeof(T)).Properties)
            {
                if (!headers.TryGetValue(field.Name, out var value))
                    continue;

                // the JSON reader can't convert a text to a bool
                if (field.PropertyType == typeof(bool))
                    writer.WriteBoolean(field.Name, bool.TryParse(value, out var isTrue) && isTrue);
                else
                    writer.WriteString(field.Name, value.ToString());
            }

            writer.WriteEndObject();
        }

        return ReadJson<T>(json.WrittenMemory);
    }

    /// <summary>Converts JSON to a request. Throws <see cref="ApiException"/> if it is empty or malformed.</summary>
    static T ReadJson<T>(ReadOnlyMemory<byte> json) where T : class
    {
        if (json.IsEmpty)
            throw ApiException.BadRequest("The request is empty");

        try
        {
            using var document = JsonDocument.Parse(json);
            return GameJson.DeserializeRejectingInvalidNulls<T>(document.RootElement) ?? throw ApiException.BadRequest("The request is empty");
        }
        catch (JsonException exception)
        {
            throw ApiException.BadRequest($"The request can't be read: {exception.Message}");
        }
    }
}
