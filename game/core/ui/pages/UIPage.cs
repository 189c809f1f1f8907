namespace Oskel.UI;

/// <summary>A normal page. It plays its transitions and calls its callbacks when it opens or closes.</summary>
public class UIPage : UIBasePage
{
    public BaseTransition[] transitions = [];
    public CallbackList onEnterPage = new();
    public CallbackList onExitPage = new();

    /// <summary>True if <see cref="desiredSelectedObject"/> is selected each time the page opens.</summary>
    public bool selectAnObjectOnEnablePage;

    public SceneObject? desiredSelectedObject;

    public override void DoPageOpen()
    {
        isPageEnabled = true;
        foreach (var transition in transitions)
            transition.Show();
        onEnterPage.Invoke();
        if (selectAnObjectOnEnablePage)
            World.Ui.Input.SelectedObject = desiredSelectedObject;
    }

    /// <summary>Shows the opened page and its 3D view completely, without the rest of their animations. For a page that opens behind a loading overlay.</summary>
    public void SkipOpeningAnimation()
    {
        World.Cameras.EndBlend();
        foreach (var transition in transitions)
            transition.SkipAnimation();
    }

    public override void DoPageClose()
    {
        isPageEnabled = false;
        onExitPage.Invoke();
        foreach (var transition in transitions)
            transition.Hide();
    }

    public void SetPageOn() => SetPageStateDirectly(true);

    public void SetPageOff() => SetPageStateDirectly(false);

    /// <summary>Opens or closes the page immediately, without animations or callbacks.</summary>
    public void SetPageStateDirectly(bool state)
    {
        isPageEnabled = state;
        foreach (var transition in transitions)
            transition.SetState(state);
    }
}
