namespace Vantor;

/// <summary>Creates the events that move the city's camera to an object.</summary>
public static class CityCameraEventFactory
{
    /// <summary>The camera's zoom distance for close views, such as when a building is built or repaired, or a lot is bought.</summary>
    public const float CloseZoomDistance = 46;

    /// <summary>How far the view shifts sideways to make room for a panel at the right, as a fraction of the zoom distance.</summary>
    const float RightPanelShift = 0.2f;

    /// <summary>How far the view shifts down to make room for a panel at the bottom, as a fraction of the zoom distance.</summary>
    const float BottomPanelShift = 0.16f;

    /// <summary>Returns an event that moves the camera so that the object appears at the left, beside a panel.</summary>
    public static TriggerCameraFocusPosition CreateFocusWithTargetAtLeft(SceneObject target, Action? onArrived = null)
    {
        // move the point that the camera looks at to the right, so that the object appears further left
        var right = target.World.Cameras.CurrentView.Right;
        return CreateFocus(target, onArrived, new Vector2(right.X, right.Z) * RightPanelShift);
    }

    /// <summary>Returns an event that moves the camera so that the object appears above a panel at the bottom of the screen.</summary>
    public static TriggerCameraFocusPosition CreateFocusWithTargetAtTop(SceneObject target)
    {
        // move the point that the camera looks at towards the camera, so that the object appears higher on the screen
        var right = target.World.Cameras.CurrentView.Right;
        var towardsCamera = new Vector2(-right.Z, right.X);
        return CreateFocus(target, onArrived: null, towardsCamera * BottomPanelShift);
    }

    /// <param name="shift">The distance on the ground between the object and the point that the camera looks at, as a fraction of the zoom distance.</param>
    static TriggerCameraFocusPosition CreateFocus(SceneObject target, Action? onArrived, Vector2 shift)
    {
        var zoomDistance = GameData.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom();
        return new(target, onArrived, shift * zoomDistance);
    }
}
