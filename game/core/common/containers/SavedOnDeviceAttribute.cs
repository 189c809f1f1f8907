namespace Vantor;

/// <summary>Saves a container's data on this device under the given key, and loads it at the next start.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SavedOnDeviceAttribute(string key) : Attribute
{
    public string Key => key;
}

/// <summary>Gives access to the data of a container of any type.</summary>
public interface IRecordContainer
{
    object Record { get; set; }
}
