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

        return ReadJson<T>(buffer.WrittenMemory);
    }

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
