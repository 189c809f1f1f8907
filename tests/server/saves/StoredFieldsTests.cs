using System.Runtime.CompilerServices;
using System.Text.Json.Serialization.Metadata;

namespace Tests.Server;

/// <summary>Compares what players store with fields.txt beside it. A field that is there for ever keeps its name and its kind.</summary>
public sealed class StoredFieldsTests
{
    static string Text([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "fields.txt");

    [Fact]
    public void A_stored_field_keeps_its_name_and_its_kind()
    {
        var fields = new SortedSet<string>(StringComparer.Ordinal);
        var seen = new HashSet<Type>();
        foreach (var record in StatedRecords.All)
            Add(record, StatedRecords.NameOf(record));

        var known = File.ReadAllLines(Text());
        var gone = known.Except(fields).ToArray();
        Assert.True(gone.Length == 0, $"""
            Players have stored these, and would lose them. A renamed field bears [Formerly("oldName")]; where a value becomes one of another kind, a new field takes its place.
            {string.Join('\n', gone)}
            """);
        if (fields.Except(known).ToArray() is { Length: > 0 } added)
        {
            File.WriteAllLines(Text(), fields);
            Assert.Fail($"fields.txt now knows these new fields as well; commit it with them:\n{string.Join('\n', added)}");
        }

        void Add(Type type, string name)
        {
            if (!seen.Add(type) || GameJson.Options.GetTypeInfo(type) is not { Kind: JsonTypeInfoKind.Object } info)
                return;
            foreach (var field in info.Properties.Where(static field => field.Set is not null))
                fields.Add($"{name}.{field.Name} {KindOf(field.PropertyType)}");
        }

        string KindOf(Type type)
        {
            if (Nullable.GetUnderlyingType(type) is { } value)
                return KindOf(value) + "?";
            var parts = type.IsArray ? [type.GetElementType()!] : type.GetGenericArguments();
            if (parts.Length > 0)
                return $"[{string.Join(": ", parts.Select(KindOf))}]";
            Add(type, type.Name);
            return type.Name;
        }
    }
}
