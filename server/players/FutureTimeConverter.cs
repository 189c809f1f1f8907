using System.Text.Json.Serialization;

namespace Vantor.Server;

/// <summary>Reads times from JSON, and moves future times closer. Used after the system clock was set back.</summary>
/// <param name="unchanged">Future times that aren't moved.</param>
sealed class FutureTimeConverter(DateTime now, TimeSpan shift, HashSet<DateTime> unchanged) : JsonConverter<DateTime>
{
    public override DateTime Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.GetDateTime() is var time && time > now && !unchanged.Contains(time) ? time - shift : time;

    public override void Write(Utf8JsonWriter writer, DateTime value, JsonSerializerOptions options) => writer.WriteStringValue(value);
}
