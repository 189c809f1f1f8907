namespace Vantor.UI.Kit;

/// <summary>Parts that come and go in rooms.</summary>
public static class Fades
{
    /// <summary>Lets a part fade in and out; it begins hidden.</summary>
    public static CanvasGroupTransition Fade(this SceneObject one, float seconds = 0.18f, bool isShown = false)
    {
        var fade = one.Add<CanvasGroupTransition>(fade =>
        {
            fade.disableGOWhenDone = true;
            fade.movementTime = seconds;
        });
        fade.SetState(isShown);
        return fade;
    }

    /// <summary>A part of a page that is shown on its own name.</summary>
    public static UIPage SubPage(this SceneObject part, string name, Action entered)
    {
        var fade = part.Fade();
        var page = part.Add<UIPage>(page =>
        {
            page.showOn = [name];
            page.transitions = [fade];
        });
        page.onEnterPage.Add(entered);
        return page;
    }
}
