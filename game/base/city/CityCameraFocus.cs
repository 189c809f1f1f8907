namespace Vantor;

/// <summary>Creates the events that move the city's camera to an object.</summary>
public static class CityCameraFocus
{
    /// <summary>The camera's zoom distance for close views, such as when a building is built, repaired or bought.</summary>
    public const float CloseZoom = 46;

    // shares of the zoom distance by which the view shifts, so that a panel at the right or at the bottom doesn't cover the object
    const float SidewaysShift = 0.2f, DownwardShift = 0.16f;

    /// <summary>Returns an event that moves the camera so that the object appears at the left, beside a panel.</summary>
    public static TriggerCameraFocusPosition FocusBesidePanel(SceneObject thing, Action? arrived = null)
    {
        var right = thing.World.Cameras.View.Right;
        return Focus(thing, arrived, new Vector2(right.X, right.Z) * SidewaysShift);
    }

    /// <summary>Returns an event that moves the camera so that the object appears above a panel at the bottom of the screen.</summary>
    public static TriggerCameraFocusPosition FocusAbovePanel(SceneObject thing)
    {
        var right = thing.World.Cameras.View.Right;
        // direction towards the viewer, along the ground
        return Focus(thing, null, new Vector2(-right.Z, right.X) * DownwardShift);
    }

    static TriggerCameraFocusPosition Focus(SceneObject thing, Action? arrived, Vector2 shift) =>
        new(thing, arrived, shift * DataContainers.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom());
}
