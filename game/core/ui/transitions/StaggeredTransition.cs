namespace Oskel.Transition;

/// <summary>Shows the children of an object one after another, one in each frame, because drawing all of them takes longer than a frame. Hides them
/// together.</summary>
public class StaggeredTransition : BaseTransition
{
    readonly List<CanvasGroup> waiting = [];

    public override void SetState(bool doEnable)
    {
        hasEntered = doEnable;
        ShowAll();
        Object.SetActive(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;
        SetState(doEnable);
        if (!doEnable)
            return;
        // skips children with their own transition, because other code shows them
        foreach (var child in Object.Children)
            if (child.Get<BaseTransition>() is null)
                waiting.Add(child.Get<CanvasGroup>() ?? child.Add<CanvasGroup>());
        waiting.ForEach(static child => child.Alpha = 0);
        StartRoutine(nameof(ShowParts), ShowParts());
    }

    IEnumerator ShowParts()
    {
        foreach (var child in waiting)
        {
            // waits one more frame, in which the child gets its content
            if (child.Object.ActiveSelf)
                yield return null;
            child.Alpha = 1;
        }
        waiting.Clear();
    }

    void ShowAll()
    {
        StopAllRoutines();
        waiting.ForEach(static child => child.Alpha = 1);
        waiting.Clear();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        ShowAll();
    }
}
