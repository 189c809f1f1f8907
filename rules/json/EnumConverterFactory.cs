using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vantor;

/// <summary>Writes enumerations as numbers, except those of <see cref="NamedEnumerations"/>; reads both.</summary>
sealed class EnumConverterFactory : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsEnum;

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options)
    {
        var isNamed = NamedEnumerations.TryGet(type, out var fallback);
        return (JsonConverter)Activator.CreateInstance(typeof(EnumConverter<>).MakeGenericType(type), isNamed, fallback)!;
    }
}

/// <param name="fallback">The member that stands for whatever can't be read; without one, reading it fails.</param>
sealed class EnumConverter<T>(bool isNamed, int? fallback) : JsonConverter<T> where T : struct, Enum
{
    readonly Dictionary<T, string> names = Enum.GetValues<T>().Distinct().ToDictionary(value => value, value => value.ToString());

    public override bool HandleNull => fallback is not null;

    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        if (reader.TokenType == JsonTokenType.Number && reader.TryGetInt64(out var number))
            return (T)Enum.ToObject(typeof(T), number);
        if (reader.TokenType == JsonTokenType.String)
            return Parse(reader.GetString());
        reader.Skip();
        return Fallback("a value of another kind");
    }

    T Parse(string? name) => Enum.TryParse<T>(name, ignoreCase: true, out var value) ? value : Fallback($"\"{name}\"");

    T Fallback(string found) => fallback is { } member
        ? (T)Enum.ToObject(typeof(T), member)
        : throw new JsonException($"{found} is no {typeof(T).Name}");

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
    {
        if (isNamed && names.TryGetValue(value, out var name))
            writer.WriteStringValue(name);
        else
            writer.WriteNumberValue(Convert.ToInt64(value));
    }

    public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Parse(reader.GetString());

    public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
        writer.WritePropertyName(names.GetValueOrDefault(value) ?? value.ToString());
}
