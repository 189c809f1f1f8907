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
        // children with a transition of their own are shown by their owner
        foreach (var part in Object.Children)
            if (part.Get<BaseTransition>() is null)
                waiting.Add(part.Get<CanvasGroup>() ?? part.Add<CanvasGroup>());
        waiting.ForEach(static part => part.Alpha = 0);
        StartRoutine(nameof(ShowParts), ShowParts());
    }

    IEnumerator ShowParts()
    {
        foreach (var part in waiting)
        {
            // hidden for one more frame, in which the part gets its content
            if (part.Object.ActiveSelf)
                yield return null;
            part.Alpha = 1;
        }
        waiting.Clear();
    }

    void ShowAll()
    {
        StopAllRoutines();
        waiting.ForEach(static part => part.Alpha = 1);
        waiting.Clear();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        ShowAll();
    }
}
