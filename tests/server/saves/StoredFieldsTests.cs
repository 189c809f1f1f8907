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
        AddFieldsOnServer();
        AddFieldsOnDevice();

        var missingFields = File.ReadAllLines(GetFieldsFile()).Except(fields).ToArray();
        Assert.True(missingFields.Length == 0, $"""
            These stored fields are missing, so players would lose their values. Mark a renamed field with [FormerName("oldName")].
            If a value needs another type, keep the old field and add a new one.
            {string.Join('\n', missingFields)}
            """);

        var mustRenewFile = Environment.GetEnvironmentVariable("RENEW_FIELDS") is not null;
        if (mustRenewFile)
            File.WriteAllLines(GetFieldsFile(), fields);
    }

    /// <summary>Adds the fields of all records that the server stores for each player.</summary>
    void AddFieldsOnServer()
    {
        foreach (var recordType in StoredRecordTypes.PlayerRecordTypes)
            AddFields(recordType);
    }

    /// <summary>Adds the fields of all records that the game stores on the player's device.</summary>
    void AddFieldsOnDevice()
    {
        foreach (var container in ImplementationFinder.FindImplementations<IRecordContainer>())
            if (container.GetCustomAttribute<SavedOnDeviceAttribute>(inherit: false) is { } saved)
            {
                // the container is derived from RuntimeScriptable<T>, where T is the type of its record
                var recordType = container.BaseType!.GetGenericArguments()[0];
                fields.Add($"SavedOnDevice.{saved.Key} {AddFieldsAndGetTypeName(recordType)}");
            }
    }

    /// <summary>Adds all fields that are stored for a type, including those of the types that it contains. Does nothing for simple values.</summary>
    void AddFields(Type type)
    {
        var isNewType = visitedTypes.Add(type);
        if (!isNewType)
            return;

        var jsonType = GameJson.Options.GetTypeInfo(type);
        if (jsonType.Kind != JsonTypeInfoKind.Object)
            return;

        // records of the player have a stored name, which can differ from the name of the type
        var name = StoredRecordTypes.PlayerRecordTypes.Contains(type) ? StoredRecordTypes.GetStoredName(type) : type.Name;
        var loadedFields = jsonType.Properties.Where(static field => field.Set is not null);
        foreach (var field in loadedFields)
            fields.Add($"{name}.{field.Name} {AddFieldsAndGetTypeName(field.PropertyType)}");
    }

    /// <summary>Adds the fields of a type, and returns its name: "Int32?" for a nullable number, "[ItemData]" for a list, "[String: Int32]" for a
    /// dictionary.</summary>
    string AddFieldsAndGetTypeName(Type type)
    {
        if (Nullable.GetUnderlyingType(type) is { } valueType)
            return AddFieldsAndGetTypeName(valueType) + "?";

        var partTypes = type.IsArray ? [type.GetElementType()!] : type.GetGenericArguments();
        if (partTypes.Length > 0)
            return $"[{string.Join(": ", partTypes.Select(AddFieldsAndGetTypeName))}]";

        AddFields(type);
        return type.Name;
    }
}
