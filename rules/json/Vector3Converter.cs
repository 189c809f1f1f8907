namespace Vantor;

/// <summary>Converts a 3D position to a JSON object with the members x, y and z, and back.</summary>
public sealed class Vector3Converter : JsonConverter<Vector3>
{
    public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize<Place>(ref reader, options) is var place ? new(place.x, place.y, place.z) : default;

    public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, new Place { x = value.X, y = value.Y, z = value.Z }, options);

    struct Place
    {
        public float x, y, z;
    }
}
