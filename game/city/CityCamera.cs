namespace Vantor;

/// <summary>Distances of the city's camera that several commands share.</summary>
public static class CityCamera
{
    /// <summary>So near the camera comes when something is built, repaired or bought.</summary>
    public const float CloseZoom = 46;
}
