namespace Vantor.SettingsData;

/// <summary>An object that is shown next to a car in the car shop.</summary>
public class ExtraElement
{
    public string addressableId = "";
    public Vector3 localPosition;

    /// <summary>The rotation around each axis, in degrees.</summary>
    public Vector3 eulerAngles;
    public Vector3 localScale = Vector3.One;
}
