namespace Vantor.UI.Kit;

/// <summary>Adds fades and sub-pages to the objects of a page.</summary>
public static class PageElementExtensions
{
    /// <summary>Adds a transition that fades the object in and out. The object is hidden at first, unless <c>isShown</c> is set.</summary>
    public static CanvasGroupTransition AddFadeInAndOut(this SceneObject sceneObject, float secondsPerFade = 0.18f, bool isShown = false)
    {
        var fade = sceneObject.Add<CanvasGroupTransition>(fade =>
        {
            // deactivates the object while it is hidden
            fade.disableGOWhenDone = true;
            fade.movementTime = secondsPerFade;
        });
        fade.SetState(isShown);
        return fade;
    }

    /// <summary>Turns a part of a page into a sub-page that can be opened by its own name.</summary>
    /// <param name="onEntered">Called each time when the sub-page opens.</param>
    /// <param name="waitsForPreviousPage">True if the sub-page appears when the previous one has disappeared. Otherwise, both fade at the same time.</param>
    public static UIPage ConvertToSubPage(this SceneObject part, string name, Action onEntered, bool waitsForPreviousPage = false)
    {
        var fade = part.AddFadeInAndOut();

        // all sub-pages fade equally long, so the previous one has disappeared after this delay
        if (waitsForPreviousPage)
            fade.enterDelay = fade.movementTime;

        var page = part.Add<UIPage>(subPage =>
        {
            subPage.showOn = [name];
            subPage.transitions = [fade];
        });
        page.onEnterPage.Add(onEntered);
        return page;
    }
}
