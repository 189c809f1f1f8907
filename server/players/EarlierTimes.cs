using System.Text.Json.Serialization;

namespace Vantor.Server;

/// <summary>Reads what lies ahead of now as nearer by some time.</summary>
/// <param name="right">Times that stay as they are.</param>
sealed class EarlierTimes(DateTime now, TimeSpan by, HashSet<DateTime> right) : JsonConverter<DateTime>
{
    public override DateTime Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.GetDateTime() is var time && time > now && !right.Contains(time) ? time - by : time;

    public override void Write(Utf8JsonWriter writer, DateTime value, JsonSerializerOptions options) => writer.WriteStringValue(value);
}
