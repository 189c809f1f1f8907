using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Hides the buttons of features that a new player can't use yet, and later shows these buttons one after another.</summary>
sealed class CityPageButtonRevealer : Component
{
    const string KnownButtonsKey = "city_page_ways";
    const float SecondsBetweenButtons = 60, DropSeconds = 0.45f, DropStartScale = 1.4f;

    /// <summary>During the first seconds after the page opens, the buttons of available features appear without an animation.</summary>
    const float StartSeconds = 5;

    readonly Listeners listeners = new();
    readonly List<HiddenButton> hiddenButtons = [];

    /// <summary>The names of the buttons that have already been revealed to the player. Null if all buttons count as revealed.</summary>
    List<string>? knownButtons;
    double lastRevealTime = double.NegativeInfinity;
    float visibleSeconds;

    // during the first StartSeconds, all available buttons appear together. This time starts again when the player skips the first tutorials
    protected override void OnCreated() => listeners.Add<OnGuidedTutorialAborted>(_ => visibleSeconds = 0);

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() =>
        knownButtons = PlayerPrefs.GetObject<List<string>?>(KnownButtonsKey, null) ?? (GuidedTutorial.HasStagesLeft ? [] : null);

    public void HideButtonUntilUnlocked(SceneObject button, Func<SceneObject, bool>? isButtonUnlocked, TutorialStageType tutorial)
    {
        var layout = button.Get<LayoutElement>() ?? button.Add<LayoutElement>();
        hiddenButtons.Add(new(button, layout, layout.IgnoresLayout, isButtonUnlocked, tutorial));
        layout.IgnoresLayout = true;
        button.LocalScale = Vector3.Zero;
    }

    protected override void OnStep()
    {
        if (hiddenButtons.Count == 0 || GameData.Pages.currentPage != CityPages.Main)
            return;

        var isStart = visibleSeconds < StartSeconds;
        if (isStart && !GameData.Pages.HasPopupOpen && !WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
            visibleSeconds += World.Time.DeltaSeconds;
        if (!HelperCore.IsFrameToUpdate())
            return;

        for (var index = hiddenButtons.Count - 1; index >= 0; index--)
        {
            var hidden = hiddenButtons[index];
            if (!IsOpen(hidden) || hidden.Button.GetInBranch<Button>() is null)
                continue;
            var isTaught = hidden.Tutorial != TutorialStageType.None;
            var isKnown = knownButtons?.Contains(hidden.Button.Name) != false;
            if (!isStart && !isKnown && !isTaught && !CanReveal)
                continue;
            hiddenButtons.RemoveAt(index);
            hidden.Layout.IgnoresLayout = hidden.IsPinned;
            hidden.Button.LocalScale = Vector3.One;
            if (isKnown)
                continue;
            knownButtons!.Add(hidden.Button.Name);
            PlayerPrefs.SetObject(KnownButtonsKey, knownButtons);
            if (isStart && !isTaught)
                continue;
            AnimateButton(hidden.Button);
            lastRevealTime = isTaught ? lastRevealTime : World.Time.ScaledSeconds;
        }
    }

    static bool IsOpen(HiddenButton hidden) => GuidedTutorial.HasStagesLeft
        ? hidden.Tutorial != TutorialStageType.None && (HelperCore.CheckTutorial(hidden.Tutorial) || HelperCore.CheckTutorialHasCompleted(hidden.Tutorial))
        : hidden.IsUnlocked?.Invoke(hidden.Button) != false;

    bool CanReveal => World.Time.ScaledSeconds - lastRevealTime > SecondsBetweenButtons && !GameData.Pages.HasPopupOpen && !HelperCore.HasTutorial();

    static void AnimateButton(SceneObject button)
    {
        button.LocalScale = new(DropStartScale);
        button.TweenScale(Vector3.One, DropSeconds, Ease.BackOut);
        HelperCore.TriggerAudio("way_opens");
    }

    sealed record HiddenButton(SceneObject Button, LayoutElement Layout, bool IsPinned, Func<SceneObject, bool>? IsUnlocked, TutorialStageType Tutorial);
}
