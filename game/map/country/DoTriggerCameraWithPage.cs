namespace Vantor.UI;

/// <summary>Shows another view, and then its page.</summary>
public class DoTriggerCameraWithPage : Component
{
    public string page = "";
    public MyCameraType cameraType;
    public UILoadingScreen.LoadingScreenType loadingScreenTransition;

    /// <summary>Seconds.</summary>
    public float transitionTime = 0.3f;
    public VirtualCamera? transitionCamera;

    Action? callback;

    /// <summary>Called once the page shows.</summary>
    public void SetCallBack(Action? callback) => this.callback = callback;

    public void DipatchEvent()
    {
        Send(new TriggerChangePage(CityPages.Transition));
        Send(
            new TriggerChangeCamera(cameraType, loadingScreenTransition, ShowPage, transitionTime, transitionCamera));
    }

    void ShowPage()
    {
        // whoever was led elsewhere on the way has a page there
        if (Containers.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == cameraType)
            Send(new TriggerChangePage(page));
        callback?.Invoke();
    }
}
