namespace Vantor;

/// <summary>The record of this container stays on the device between two starts, under this name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SavedOnDeviceAttribute(string key) : Attribute
{
    public string Key => key;
}

/// <summary>Holds one record, of whatever kind.</summary>
public interface IRecordContainer
{
    object Record { get; set; }
}
