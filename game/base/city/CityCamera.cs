namespace Vantor;

/// <summary>How the city's camera goes to things.</summary>
public static class CityCamera
{
    /// <summary>So near the camera comes when something is built, repaired or bought.</summary>
    public const float CloseZoom = 46;

    // of the distance to the camera: so far aside a thing stands in the middle of what a panel at the right or at the foot leaves free
    const float Aside = 0.2f, Above = 0.16f;

    /// <summary>Glides to a thing so that it stands at the left, beside the panel that is about it.</summary>
    public static TriggerCameraFocusPosition FocusOn(SceneObject thing, Action? arrived = null)
    {
        var right = thing.World.Cameras.View.Right;
        return Focus(thing, arrived, new Vector2(right.X, right.Z) * Aside);
    }

    /// <summary>The same above a panel at the foot of the screen.</summary>
    public static TriggerCameraFocusPosition FocusAbove(SceneObject thing)
    {
        var right = thing.World.Cameras.View.Right;
        // towards the viewer, along the ground
        return Focus(thing, null, new Vector2(-right.Z, right.X) * Above);
    }

    static TriggerCameraFocusPosition Focus(SceneObject thing, Action? arrived, Vector2 shift) =>
        new(thing, arrived, shift * Containers.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom());
}
