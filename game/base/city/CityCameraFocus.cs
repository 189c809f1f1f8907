namespace Vantor;

/// <summary>Creates the events that move the city's camera to an object.</summary>
public static class CityCameraFocus
{
    /// <summary>The camera's zoom distance for close views, such as when a building is built, repaired or bought.</summary>
    public const float CloseZoom = 46;

    /// <summary>How far the view shifts sideways to make room for a panel at the right, as a fraction of the zoom distance.</summary>
    const float SidewaysShift = 0.2f;

    /// <summary>How far the view shifts down to make room for a panel at the bottom, as a fraction of the zoom distance.</summary>
    const float DownwardShift = 0.16f;

    /// <summary>Returns an event that moves the camera so that the object appears at the left, beside a panel.</summary>
    public static TriggerCameraFocusPosition FocusBesidePanel(SceneObject target, Action? onArrived = null)
    {
        var right = target.World.Cameras.View.Right;
        return Focus(target, onArrived, new Vector2(right.X, right.Z) * SidewaysShift);
    }

    /// <summary>Returns an event that moves the camera so that the object appears above a panel at the bottom of the screen.</summary>
    public static TriggerCameraFocusPosition FocusAbovePanel(SceneObject target)
    {
        var right = target.World.Cameras.View.Right;
        // move the view towards the camera, along the ground: the object then appears higher on the screen
        return Focus(target, null, new Vector2(-right.Z, right.X) * DownwardShift);
    }

    static TriggerCameraFocusPosition Focus(SceneObject target, Action? onArrived, Vector2 shift) =>
        new(target, onArrived, shift * DataContainers.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom());
}
