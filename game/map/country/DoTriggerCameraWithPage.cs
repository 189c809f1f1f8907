namespace Vantor.UI;

/// <summary>Switches to another camera and then shows a page.</summary>
public class DoTriggerCameraWithPage : Component
{
    public string page = "";
    public MyCameraType cameraType;
    public UILoadingScreen.LoadingScreenType loadingScreenTransition;

    /// <summary>Seconds.</summary>
    public float transitionTime = 0.3f;
    public VirtualCamera? transitionCamera;

    Action? callback;

    /// <summary>Sets the action that is called after the page has been shown.</summary>
    public void SetCallBack(Action? callback) => this.callback = callback;

    public void DipatchEvent()
    {
        Send(new TriggerChangePage(CityPages.Transition));
        Send(
            new TriggerChangeCamera(cameraType, loadingScreenTransition, ShowPage, transitionTime, transitionCamera));
    }

    void ShowPage()
    {
        // if the camera has changed again in the meantime, the new view shows its own page
        if (DataContainers.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == cameraType)
            Send(new TriggerChangePage(page));
        callback?.Invoke();
    }
}
