using System.Text.Json.Serialization;

namespace Vantor.Server;

/// <summary>Reads what lies ahead of now as nearer by some time.</summary>
sealed class EarlierTimes(DateTime now, TimeSpan by) : JsonConverter<DateTime>
{
    public override DateTime Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.GetDateTime() is var time && time > now ? time - by : time;

    public override void Write(Utf8JsonWriter writer, DateTime value, JsonSerializerOptions options) => writer.WriteStringValue(value);
}
