namespace Vantor;

/// <summary>How the city's camera goes to things.</summary>
public static class CityCamera
{
    /// <summary>So near the camera comes when something is built, repaired or bought.</summary>
    public const float CloseZoom = 46;

    // of the distance to the camera: so far aside a thing stands in the middle of what a panel at the right leaves free
    const float Aside = 0.2f;

    /// <summary>Glides to a thing so that it stands at the left, beside the panel that is about it.</summary>
    public static TriggerCameraFocusPosition FocusOn(SceneObject thing, Action? arrived = null)
    {
        var right = thing.World.Cameras.View.Right;
        var shift = new Vector2(right.X, right.Z) * Aside * Containers.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom();
        return new TriggerCameraFocusPosition(thing, arrived, shift);
    }
}
