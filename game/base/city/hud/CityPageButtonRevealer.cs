using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Hides the buttons of the city's page from new players until their features open. The buttons then appear one by one.</summary>
sealed class CityPageButtonRevealer : Component
{
    const string AppearedKey = "city_page_ways";
    const float SecondsBetween = 60, DropTime = 0.45f, DropHeight = 1.4f;

    /// <summary>Seconds after opening the page during which buttons of open features appear without an animation.</summary>
    const float StartSeconds = 5;

    sealed record HiddenButton(SceneObject Button, LayoutElement Place, bool IsPinned, Func<SceneObject, bool>? IsOpen, TutorialStageType Lesson);

    readonly Listeners listeners = new();
    readonly List<HiddenButton> hiddenButtons = [];

    /// <summary>
    /// The names of all buttons that have appeared before. Null if the player never took part in the first tutorials and sees all buttons at once.
    /// </summary>
    List<string>? appeared;
    double lastAppearance = double.NegativeInfinity;
    float visibleSeconds;

    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    // after the first tutorials, all open features appear at once
    protected override void OnCreated() => listeners.Add<OnGuidedTutorialAborted>(_ => visibleSeconds = 0);

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => appeared = PlayerPrefs.GetObject<List<string>?>(AppearedKey, null) ?? (GuidedTutorial.IsUnfinished ? [] : null);

    public void Add(SceneObject button, Func<SceneObject, bool>? isOpen, TutorialStageType lesson)
    {
        var place = button.Get<LayoutElement>() ?? button.Add<LayoutElement>();
        hiddenButtons.Add(new(button, place, place.IgnoresLayout, isOpen, lesson));
        place.IgnoresLayout = true;
        button.LocalScale = Vector3.Zero;
    }

    protected override void OnStep()
    {
        if (hiddenButtons.Count == 0 || Pages.currentPage != CityPages.Main)
            return;
        var isStart = visibleSeconds < StartSeconds;
        if (isStart && !Pages.HasPopupOpen && !WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
            visibleSeconds += World.Time.Delta;
        if (!HelperCore.IsFrameToUpdate())
            return;
        for (var index = hiddenButtons.Count - 1; index >= 0; index--)
        {
            var hidden = hiddenButtons[index];
            if (!IsOpen(hidden) || hidden.Button.GetInBranch<Button>() is null)
                continue;
            var (isTaught, isKnown) = (hidden.Lesson != TutorialStageType.None, appeared?.Contains(hidden.Button.Name) != false);
            if (!isStart && !isKnown && !isTaught && !CanReveal)
                continue;
            hiddenButtons.RemoveAt(index);
            hidden.Place.IgnoresLayout = hidden.IsPinned;
            hidden.Button.LocalScale = Vector3.One;
            if (isKnown)
                continue;
            appeared!.Add(hidden.Button.Name);
            PlayerPrefs.SetObject(AppearedKey, appeared);
            if (isStart && !isTaught)
                continue;
            AnimateButton(hidden.Button);
            lastAppearance = isTaught ? lastAppearance : World.Time.Now;
        }
    }

    static bool IsOpen(HiddenButton hidden) => GuidedTutorial.IsUnfinished
        ? hidden.Lesson != TutorialStageType.None && (HelperCore.CheckTutorial(hidden.Lesson) || HelperCore.CheckTutorialHasCompleted(hidden.Lesson))
        : hidden.IsOpen?.Invoke(hidden.Button) != false;

    bool CanReveal => World.Time.Now - lastAppearance > SecondsBetween && !Pages.HasPopupOpen && !HelperCore.HasTutorial();

    static void AnimateButton(SceneObject button)
    {
        button.LocalScale = new(DropHeight);
        button.TweenScale(Vector3.One, DropTime, Ease.BackOut);
        HelperCore.TriggerAudio("way_opens");
    }
}
