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
    readonly Dictionary<int, string> namesByValue = [];
    readonly Dictionary<string, int> valuesByName = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>True if values are written to JSON as names, false if they are written as numbers.</summary>
    readonly bool isWrittenByName;

    /// <summary>The value that replaces unknown names. If it is null, they cause an exception.</summary>
    readonly int? fallbackValue;

    public EnumNameTable(Type type)
    {
        this.type = type;
        var attribute = type.GetCustomAttribute<SerializedByNameAttribute>();
        isWrittenByName = attribute is not null;
        fallbackValue = attribute?.ValueForUnknownNames;

        // both arrays have the same order
        var allNames = Enum.GetNames(type);
        var allValues = Enum.GetValuesAsUnderlyingType(type);
        for (var index = 0; index < allNames.Length; index++)
        {
            // if several names have the same value, the first one is written
            var value = Convert.ToInt32(allValues.GetValue(index));
            namesByValue.TryAdd(value, allNames[index]);
            valuesByName.TryAdd(allNames[index], value);
        }
    }

    public bool HasFallbackValue => fallbackValue is not null;

    /// <summary>Reads a value that is written as a number or as a name.</summary>
    public int ReadValue(ref Utf8JsonReader reader)
    {
        if (reader.TokenType == JsonTokenType.Number && reader.TryGetInt32(out var number))
            return number;
        if (reader.TokenType is JsonTokenType.String or JsonTokenType.PropertyName)
            return ParseName(reader.GetString() ?? "");

        // any other JSON, such as a list, is ignored
        reader.Skip();
        return GetFallbackValueOrThrow("a value of another kind");
    }

    int ParseName(string name)
    {
        if (valuesByName.TryGetValue(name, out var value))
            return value;

        var isNumber = int.TryParse(name, out var number);
        return isNumber ? number : GetFallbackValueOrThrow($"\"{name}\"");
    }

    int GetFallbackValueOrThrow(string unknownText) => fallbackValue ?? throw new JsonException($"{unknownText} is no {type.Name}");

    public void WriteValue(Utf8JsonWriter writer, int value)
    {
        if (isWrittenByName && namesByValue.TryGetValue(value, out var name))
            writer.WriteStringValue(name);
        else
            writer.WriteNumberValue(value);
    }

    public string GetName(int value) => namesByValue.GetValueOrDefault(value) ?? $"{value}";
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
