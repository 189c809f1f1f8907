namespace Vantor;

/// <summary>Converts a 3D position to a JSON object with the members x, y and z, and back.</summary>
public sealed class Vector3Converter : JsonConverter<Vector3>
{
    public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var position = JsonSerializer.Deserialize<JsonPosition>(ref reader, options);
        return new(position.x, position.y, position.z);
    }

    public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, new JsonPosition { x = value.X, y = value.Y, z = value.Z }, options);

    struct JsonPosition
    {
        public float x, y, z;
    }
}
