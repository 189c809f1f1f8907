using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Keeps the city's page bare for a newcomer: each way into a feature drops in once that has opened, and never many at a time.</summary>
sealed class CityPageArrivals : Component
{
    const string Arrived = "city_page_ways";
    const float SecondsBetween = 60, DropTime = 0.45f, DropHeight = 1.4f;

    /// <summary>What is open when the page has been in view for so long was so from the start.</summary>
    const float StartTakes = 5;

    sealed record Way(SceneObject Button, LayoutElement Place, bool IsPinned, Func<SceneObject, bool>? IsOpen, TutorialStageType Lesson);

    readonly Listeners listeners = new();
    readonly List<Way> closed = [];

    /// <summary>What has dropped in before. None for who was never led here: he has it all at once.</summary>
    List<string>? arrived;
    double lastArrival = double.NegativeInfinity;
    float seen;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    // who knows his way needs all of it
    protected override void OnCreated() => listeners.Add<OnLedPartLeft>(_ => seen = 0);

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => arrived = PlayerPrefs.GetObject<List<string>?>(Arrived, null) ?? (LedPart.IsOn ? [] : null);

    public void Add(SceneObject button, Func<SceneObject, bool>? isOpen, TutorialStageType lesson)
    {
        var place = button.Get<LayoutElement>() ?? button.Add<LayoutElement>();
        closed.Add(new(button, place, place.IgnoresLayout, isOpen, lesson));
        place.IgnoresLayout = true;
        button.LocalScale = Vector3.Zero;
    }

    protected override void OnStep()
    {
        if (closed.Count == 0 || Pages.currentPage != CityPages.Main)
            return;
        var isStart = seen < StartTakes;
        if (isStart && !Pages.HasPopupOpen && !WaitRequirementScreen.IsCovered)
            seen += World.Time.Delta;
        if (!HelperCore.IsFrameToUpdate())
            return;
        for (var index = closed.Count - 1; index >= 0; index--)
        {
            var way = closed[index];
            if (!IsOpen(way) || way.Button.GetInBranch<Button>() is null)
                continue;
            var (isTaught, isKnown) = (way.Lesson != TutorialStageType.None, arrived?.Contains(way.Button.Name) != false);
            if (!isStart && !isKnown && !isTaught && !IsQuiet)
                continue;
            closed.RemoveAt(index);
            way.Place.IgnoresLayout = way.IsPinned;
            way.Button.LocalScale = Vector3.One;
            if (isKnown)
                continue;
            arrived!.Add(way.Button.Name);
            PlayerPrefs.SetObject(Arrived, arrived);
            if (isStart && !isTaught)
                continue;
            Drop(way.Button);
            lastArrival = isTaught ? lastArrival : World.Time.Now;
        }
    }

    static bool IsOpen(Way way) => LedPart.IsOn
        ? way.Lesson != TutorialStageType.None && (HelperCore.CheckTutorial(way.Lesson) || HelperCore.CheckTutorialHasCompleted(way.Lesson))
        : way.IsOpen?.Invoke(way.Button) != false;

    bool IsQuiet => World.Time.Now - lastArrival > SecondsBetween && !Pages.HasPopupOpen && !HelperCore.HasTutorial();

    static void Drop(SceneObject button)
    {
        button.LocalScale = new(DropHeight);
        button.TweenScale(Vector3.One, DropTime, Ease.BackOut);
        HelperCore.TriggerAudio("way_opens");
    }
}
