namespace Vantor;

/// <summary>Keeps the city's page bare for a newcomer: each way into a feature drops in once that has opened, and never many at a time.</summary>
sealed class CityPageArrivals : Component
{
    const float SecondsBetween = 60, DropTime = 0.45f, DropHeight = 1.4f;

    /// <summary>What is open by then was so from the start.</summary>
    const float StartTakes = 4;

    sealed record Way(SceneObject Button, Func<SceneObject, bool>? IsOpen, TutorialStageType Lesson);

    readonly Listeners listeners = new();
    readonly List<Way> closed = [];
    double firstSeen = double.PositiveInfinity, lastArrival = double.NegativeInfinity;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    // who knows his way needs all of it
    protected override void OnCreated() => listeners.Add<OnLedPartLeft>(_ => firstSeen = double.PositiveInfinity);

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void Add(SceneObject button, Func<SceneObject, bool>? isOpen, TutorialStageType lesson)
    {
        closed.Add(new(button, isOpen, lesson));
        (button.Get<LayoutElement>() ?? button.Add<LayoutElement>()).IgnoresLayout = true;
        button.LocalScale = Vector3.Zero;
    }

    protected override void OnStep()
    {
        if (closed.Count == 0 || !HelperCore.IsFrameToUpdate() || Pages.currentPage != CityPages.Main)
            return;
        var now = World.Time.Now;
        firstSeen = Math.Min(firstSeen, now);
        var isStart = now - firstSeen < StartTakes;
        for (var index = closed.Count - 1; index >= 0; index--)
        {
            var way = closed[index];
            var isTaught = way.Lesson != TutorialStageType.None;
            if (!IsOpen(way) || way.Button.GetInBranch<Button>() is null || !isStart && !isTaught && !IsQuiet(now))
                continue;
            closed.RemoveAt(index);
            way.Button.Get<LayoutElement>()!.IgnoresLayout = false;
            way.Button.LocalScale = Vector3.One;
            if (isStart)
                continue;
            Drop(way.Button);
            lastArrival = isTaught ? lastArrival : now;
        }
    }

    static bool IsOpen(Way way) => LedPart.IsOn
        ? way.Lesson != TutorialStageType.None && (HelperCore.CheckTutorial(way.Lesson) || HelperCore.CheckTutorialHasCompleted(way.Lesson))
        : way.IsOpen?.Invoke(way.Button) != false;

    bool IsQuiet(double now) => now - lastArrival > SecondsBetween && !Pages.HasPopupOpen && !HelperCore.HasTutorial();

    static void Drop(SceneObject button)
    {
        button.LocalScale = new(DropHeight);
        button.TweenScale(Vector3.One, DropTime, Ease.BackOut);
        HelperCore.TriggerAudio("way_opens");
    }
}
