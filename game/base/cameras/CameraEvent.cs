namespace Vantor;

/// <summary>One of a scene's views.</summary>
public class CameraEvent
{
    /// <summary>The camera that an offset moves, if the view allows one.</summary>
    public VirtualCamera? offsetExtension;

    /// <summary>Told whether the view is shown: switches its camera and whatever belongs to it.</summary>
    public CallbackList<bool> OnActiveCameraEvent = new();

    /// <summary>The offset when the view was shown for the first time.</summary>
    public Vector3? startOffset;

    /// <summary>A view that one camera shows.</summary>
    public static CameraEvent Of(VirtualCamera camera)
    {
        var view = new CameraEvent { offsetExtension = camera };
        view.OnActiveCameraEvent.Add(camera.Object.SetActive);
        return view;
    }

    public void OnActiveCamera(bool enable) => OnActiveCameraEvent.Invoke(enable);
}
