namespace Oskel.Transition;

/// <summary>Puts the parts of an element up one after another, one in each frame, since painting them all takes longer than a frame. They go at once.</summary>
public class PartsTransition : BaseTransition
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
        // what has a transition of its own comes when its owner says so
        foreach (var part in Object.Children)
            if (part.Get<BaseTransition>() is null)
                waiting.Add(part.Get<CanvasGroup>() ?? part.Add<CanvasGroup>());
        waiting.ForEach(static part => part.Alpha = 0);
        StartRoutine(nameof(PutUp), PutUp());
    }

    IEnumerator PutUp()
    {
        foreach (var part in waiting)
        {
            // the first frame is for filling it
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
