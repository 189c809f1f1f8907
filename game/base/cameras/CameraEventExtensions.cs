namespace Vantor;

/// <summary>Shortcuts for the events that move the camera.</summary>
public static class CameraEventExtensions
{
    extension(HelperCore)
    {
        public static void ChangeCamera(MyCameraType cameraType, Action? callbackTransition = null) =>
            Send(new TriggerChangeCamera(cameraType, callbackTransition: callbackTransition));

        public static void GoToTarget(SceneObject? focusPosition, Action? callback = null, Vector2? offsetPosition = null) =>
            Send(new TriggerCameraFocusPosition(focusPosition, callback, offsetPosition));
    }
}
