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
    /// <summary>All fields found so far, each as "record.field type".</summary>
    readonly SortedSet<string> fields = new(StringComparer.Ordinal);
    readonly HashSet<Type> visitedTypes = [];

    static string GetFieldsFile([CallerFilePath] string sourceFile = "") => Path.Combine(Path.GetDirectoryName(sourceFile)!, "fields.txt");

    [Fact]
    public void Stored_fields_keep_their_names_and_types()
    {
        // the records that the server stores for each player
        foreach (var recordType in StoredRecordTypes.PlayerRecordTypes)
            AddFields(recordType);

        // the records that the game stores on the player's device
        foreach (var container in ImplementationFinder.FindImplementations<IRecordContainer>())
            if (container.GetCustomAttribute<SavedOnDeviceAttribute>(inherit: false) is { } saved)
                fields.Add($"SavedOnDevice.{saved.Key} {DescribeType(container.BaseType!.GetGenericArguments()[0])}");

        var missingFields = File.ReadAllLines(GetFieldsFile()).Except(fields).ToArray();
        Assert.True(missingFields.Length == 0, $"""
            These stored fields are missing, so players would lose their values. Mark a renamed field with [FormerName("oldName")].
            If a value needs another type, keep the old field and add a new one.
            {string.Join('\n', missingFields)}
            """);
        if (Environment.GetEnvironmentVariable("RENEW_FIELDS") is not null)
            File.WriteAllLines(GetFieldsFile(), fields);
    }

    /// <summary>Adds all fields that are stored for a type, including those of the types that it contains. Does nothing for simple values.</summary>
    void AddFields(Type type)
    {
        if (!visitedTypes.Add(type) || GameJson.Options.GetTypeInfo(type) is not { Kind: JsonTypeInfoKind.Object } jsonType)
            return;

        // a record that is stored on its own can also be a field of another one
        var name = StoredRecordTypes.PlayerRecordTypes.Contains(type) ? StoredRecordTypes.GetStoredName(type) : type.Name;
        foreach (var field in jsonType.Properties.Where(static field => field.Set is not null))
            fields.Add($"{name}.{field.Name} {DescribeType(field.PropertyType)}");
    }

    /// <summary>Returns the name of a type; for a list or a dictionary, the names of its parts in brackets. Also adds the fields of these types.</summary>
    string DescribeType(Type type)
    {
        if (Nullable.GetUnderlyingType(type) is { } valueType)
            return DescribeType(valueType) + "?";

        var partTypes = type.IsArray ? [type.GetElementType()!] : type.GetGenericArguments();
        if (partTypes.Length > 0)
            return $"[{string.Join(": ", partTypes.Select(DescribeType))}]";

        AddFields(type);
        return type.Name;
    }
}
