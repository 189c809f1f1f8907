namespace Vantor.SettingsData;

/// <summary>A thing that stands beside a car in the haul shop.</summary>
public class ExtraElement
{
    public string addressableId = "";
    public Vector3 localPosition;

    /// <summary>In degrees.</summary>
    public Vector3 eulerAngles;
    public Vector3 localScale = Vector3.One;
}
