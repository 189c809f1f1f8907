namespace Vantor;

/// <summary>Creates the events that move the city's camera to an object.</summary>
public static class CityCamera
{
    /// <summary>The camera's zoom distance for close views, such as when a building is built, repaired or bought.</summary>
    public const float CloseZoom = 46;

    // shares of the zoom distance by which the view shifts, so that a panel at the right or at the bottom doesn't cover the object
    const float Aside = 0.2f, Above = 0.16f;

    /// <summary>Returns an event that moves the camera so that the object appears at the left, beside a panel.</summary>
    public static TriggerCameraFocusPosition FocusOn(SceneObject thing, Action? arrived = null)
    {
        var right = thing.World.Cameras.View.Right;
        return Focus(thing, arrived, new Vector2(right.X, right.Z) * Aside);
    }

    /// <summary>Returns an event that moves the camera so that the object appears above a panel at the bottom of the screen.</summary>
    public static TriggerCameraFocusPosition FocusAbove(SceneObject thing)
    {
        var right = thing.World.Cameras.View.Right;
        // direction towards the viewer, along the ground
        return Focus(thing, null, new Vector2(-right.Z, right.X) * Above);
    }

    static TriggerCameraFocusPosition Focus(SceneObject thing, Action? arrived, Vector2 shift) =>
        new(thing, arrived, shift * Containers.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom());
}
