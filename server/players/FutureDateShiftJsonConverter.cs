using System.Text.Json.Serialization;

namespace Vantor.Server;

/// <summary>Reads times from JSON, and moves future times closer to the present. It is used after the system clock was set back.</summary>
/// <param name="unchangedTimes">Future times that stay as they are.</param>
sealed class FutureDateShiftJsonConverter(DateTime now, TimeSpan timeToSubtract, HashSet<DateTime> unchangedTimes) : JsonConverter<DateTime>
{
    public override DateTime Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var time = reader.GetDateTime();
        var mustMove = time > now && !unchangedTimes.Contains(time);
        return mustMove ? time - timeToSubtract : time;
    }

    public override void Write(Utf8JsonWriter writer, DateTime value, JsonSerializerOptions options) => writer.WriteStringValue(value);
}
