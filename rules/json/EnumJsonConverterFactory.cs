using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vantor;

/// <summary>Converts enumerations to JSON as numbers, or as names if they are marked with <see cref="SerializedByNameAttribute" />.
/// Accepts both when reading.</summary>
sealed class EnumJsonConverterFactory : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsEnum;

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(EnumJsonConverter<>).MakeGenericType(type), new EnumNameTable(type))!;
}

/// <summary>The names and values of one enumeration type. This class isn't generic, so that it is compiled only once for all enumerations.</summary>
sealed class EnumNameTable
{
    readonly Type type;
    readonly Dictionary<int, string> names = [];
    readonly Dictionary<string, int> values = new(StringComparer.OrdinalIgnoreCase);
    readonly bool isNamed;
    readonly int? fallback;

    public EnumNameTable(Type type)
    {
        this.type = type;
        var byName = type.GetCustomAttribute<SerializedByNameAttribute>();
        isNamed = byName is not null;
        fallback = byName?.ValueForUnknownNames;
        var all = Enum.GetNames(type);
        var numbers = Enum.GetValuesAsUnderlyingType(type);
        for (var index = 0; index < all.Length; index++)
        {
            var number = Convert.ToInt32(numbers.GetValue(index));
            names.TryAdd(number, all[index]);
            values.TryAdd(all[index], number);
        }
    }

    public bool HasFallbackValue => fallback is not null;

    public int ReadValue(ref Utf8JsonReader reader)
    {
        if (reader.TokenType == JsonTokenType.Number && reader.TryGetInt32(out var number))
            return number;
        if (reader.TokenType is JsonTokenType.String or JsonTokenType.PropertyName)
            return ParseName(reader.GetString());

        reader.Skip();
        return GetFallbackValue("a value of another kind");
    }

    int ParseName(string? name) => values.TryGetValue(name ?? "", out var value) || int.TryParse(name, out value) ? value : GetFallbackValue($"\"{name}\"");

    int GetFallbackValue(string unknownText) => fallback ?? throw new JsonException($"{unknownText} is no {type.Name}");

    public void WriteValue(Utf8JsonWriter writer, int value)
    {
        if (isNamed && names.TryGetValue(value, out var name))
            writer.WriteStringValue(name);
        else
            writer.WriteNumberValue(value);
    }

    public string GetName(int value) => names.GetValueOrDefault(value) ?? $"{value}";
}

sealed class EnumJsonConverter<T>(EnumNameTable members) : JsonConverter<T> where T : struct, Enum
{
    public override bool HandleNull => members.HasFallbackValue;

    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Unsafe.BitCast<int, T>(members.ReadValue(ref reader));

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => members.WriteValue(writer, Unsafe.BitCast<T, int>(value));

    public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        Unsafe.BitCast<int, T>(members.ReadValue(ref reader));

    public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
        writer.WritePropertyName(members.GetName(Unsafe.BitCast<T, int>(value)));
}
