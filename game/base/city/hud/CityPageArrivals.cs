using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Hides the buttons of the city's page from new players until their features open. The buttons then appear one by one.</summary>
sealed class CityPageArrivals : Component
{
    const string Arrived = "city_page_ways";
    const float SecondsBetween = 60, DropTime = 0.45f, DropHeight = 1.4f;

    /// <summary>Seconds after opening the page during which buttons of open features appear without an animation.</summary>
    const float StartTakes = 5;

    sealed record Way(SceneObject Button, LayoutElement Place, bool IsPinned, Func<SceneObject, bool>? IsOpen, TutorialStageType Lesson);

    readonly Listeners listeners = new();
    readonly List<Way> closed = [];

    /// <summary>
    /// The names of all buttons that have appeared before. Null if the player never took part in the first tutorials and sees all buttons at once.
    /// </summary>
    List<string>? arrived;
    double lastArrival = double.NegativeInfinity;
    float seen;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    // after the first tutorials, all open features appear at once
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
            var hidden = closed[index];
            if (!IsOpen(hidden) || hidden.Button.GetInBranch<Button>() is null)
                continue;
            var (isTaught, isKnown) = (hidden.Lesson != TutorialStageType.None, arrived?.Contains(hidden.Button.Name) != false);
            if (!isStart && !isKnown && !isTaught && !IsQuiet)
                continue;
            closed.RemoveAt(index);
            hidden.Place.IgnoresLayout = hidden.IsPinned;
            hidden.Button.LocalScale = Vector3.One;
            if (isKnown)
                continue;
            arrived!.Add(hidden.Button.Name);
            PlayerPrefs.SetObject(Arrived, arrived);
            if (isStart && !isTaught)
                continue;
            Drop(hidden.Button);
            lastArrival = isTaught ? lastArrival : World.Time.Now;
        }
    }

    static bool IsOpen(Way hidden) => LedPart.IsOn
        ? hidden.Lesson != TutorialStageType.None && (HelperCore.CheckTutorial(hidden.Lesson) || HelperCore.CheckTutorialHasCompleted(hidden.Lesson))
        : hidden.IsOpen?.Invoke(hidden.Button) != false;

    bool IsQuiet => World.Time.Now - lastArrival > SecondsBetween && !Pages.HasPopupOpen && !HelperCore.HasTutorial();

    static void Drop(SceneObject button)
    {
        button.LocalScale = new(DropHeight);
        button.TweenScale(Vector3.One, DropTime, Ease.BackOut);
        HelperCore.TriggerAudio("way_opens");
    }
}
