namespace Vantor;

/// <summary>Saves a container's data on this device under the given key, and loads it at the next start.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SavedOnDeviceAttribute(string key) : Attribute
{
    public string Key => key;
}

/// <summary>A data container whose data can be read and replaced without knowing its type.</summary>
public interface IRecordContainer
{
    object Record { get; set; }
}
