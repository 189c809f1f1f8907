using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json.Serialization.Metadata;

namespace Tests.Server;

/// <summary>
/// Compares the fields that the server and the player's device store with fields.txt. RENEW_FIELDS=1 ./check server/saves adds new fields; none may ever be
/// removed.
/// </summary>
public sealed class StoredFieldsTests
{
    static string GetFieldsFile([CallerFilePath] string sourceFile = "") => Path.Combine(Path.GetDirectoryName(sourceFile)!, "fields.txt");

    [Fact]
    public void Stored_fields_keep_their_names_and_types()
    {
        var fields = new SortedSet<string>(StringComparer.Ordinal);
        var visitedTypes = new HashSet<Type>();
        foreach (var record in StoredRecordTypes.PlayerRecordTypes)
            Add(record);
        foreach (var container in ImplementationFinder.FindImplementations<IRecordContainer>())
            if (container.GetCustomAttribute<SavedOnDeviceAttribute>(inherit: false) is { } saved)
                fields.Add($"SavedOnDevice.{saved.Key} {KindOf(container.BaseType!.GetGenericArguments()[0])}");

        var known = File.ReadAllLines(GetFieldsFile());
        var gone = known.Except(fields).ToArray();
        Assert.True(gone.Length == 0, $"""
            These stored fields are missing, so players would lose their values. Mark a renamed field with [FormerName("oldName")].
            If a value needs another type, keep the old field and add a new one.
            {string.Join('\n', gone)}
            """);
        if (Environment.GetEnvironmentVariable("RENEW_FIELDS") is not null)
            File.WriteAllLines(GetFieldsFile(), fields);

        void Add(Type type)
        {
            if (!visitedTypes.Add(type) || GameJson.Options.GetTypeInfo(type) is not { Kind: JsonTypeInfoKind.Object } info)
                return;
            // a record that is stored on its own can also be a field of another one
            var name = StoredRecordTypes.PlayerRecordTypes.Contains(type) ? StoredRecordTypes.GetStoredName(type) : type.Name;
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
            Add(type);
            return type.Name;
        }
    }
}
