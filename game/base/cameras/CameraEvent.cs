namespace Vantor;

/// <summary>One of the views between which a scene can switch.</summary>
public class CameraEvent
{
    /// <summary>The view's camera if it can be shifted by an offset, otherwise null.</summary>
    public VirtualCamera? offsetExtension;

    /// <summary>
    /// Called with true when the view is shown and with false when it is hidden. Switches the camera and all objects that belong to the view.
    /// </summary>
    public CallbackList<bool> OnActiveCameraEvent = new();

    /// <summary>
    /// The original <see cref="VirtualCamera.ViewShift"/> of the camera. It is stored when the view is shown for the first time, and null before that.
    /// </summary>
    public Vector3? startOffset;

    /// <summary>Creates a CameraEvent that switches a single camera on and off.</summary>
    public static CameraEvent FromCamera(VirtualCamera camera)
    {
        var view = new CameraEvent { offsetExtension = camera };
        view.OnActiveCameraEvent.Add(camera.Object.SetActive);
        return view;
    }

    public void OnActiveCamera(bool enable) => OnActiveCameraEvent.Invoke(enable);
}
