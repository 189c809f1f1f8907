namespace Vantor.UI;

/// <summary>Switches to another camera and shows a page as soon as that camera is active.</summary>
public class DoTriggerCameraWithPage : Component
{
    public string page = "";
    public MyCameraType cameraType;
    public UILoadingScreen.LoadingScreenType loadingScreenTransition;

    /// <summary>Seconds between the start of the loading screen and the switch to the other camera.</summary>
    public float transitionTime = 0.3f;
    public VirtualCamera? transitionCamera;

    Action? callback;

    /// <summary>Sets the action that is called after the page has been shown.</summary>
    public void SetCallBack(Action? callback) => this.callback = callback;

    /// <summary>Starts the switch to the other camera. Hides the current page until then.</summary>
    public void DipatchEvent()
    {
        // without any page, the top bar disappears before the clouds cover it. It would stay for a moment on an empty page, and then disappear over the map
        Send(new TriggerChangePage(""));
        Send(new TriggerChangeCamera(cameraType, loadingScreenTransition, ShowTargetPage, transitionTime, transitionCamera));
    }

    void ShowTargetPage()
    {
        // the player may have moved on to another view while the camera was changing
        var isCameraActive = GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == cameraType;
        if (isCameraActive)
            Send(new TriggerChangePage(page));
        callback?.Invoke();
    }
}
