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

    /// <summary>The time at which a button last appeared with an animation. Buttons that belong to a tutorial don't count.</summary>
    double lastRevealTime = double.NegativeInfinity;

    /// <summary>How long the player has seen the city's page. It isn't counted further after <see cref="StartSeconds"/>.</summary>
    float visibleSeconds;

    // during the first StartSeconds, all available buttons appear together. This time starts again when the player skips the first tutorials
    protected override void OnCreated() => listeners.Add<OnGuidedTutorialAborted>(_ => visibleSeconds = 0);

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() =>
        knownButtons = PlayerPrefs.GetObject<List<string>?>(KnownButtonsKey, null) ?? (GuidedTutorial.HasStagesLeft ? [] : null);

    /// <summary>Hides a button, and reserves no space for it, until the player can use it.</summary>
    /// <param name="isButtonUnlocked">Returns whether the player can use the button. Null if this is always so after the first tutorials.</param>
    /// <param name="tutorial">The tutorial that explains the button; None if there is none.</param>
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

        var hasPageJustOpened = visibleSeconds < StartSeconds;
        if (hasPageJustOpened && !IsPageCovered)
            visibleSeconds += World.Time.DeltaSeconds;

        // the buttons needn't be checked in each frame
        if (HelperCore.IsFrameToUpdate())
            ShowUsableButtons(hasPageJustOpened);
    }

    static bool IsPageCovered => GameData.Pages.HasPopupOpen || WaitRequirementNoLoadingScreen.IsLoadingScreenShown;

    /// <summary>Shows the buttons that the player can use now. New ones appear one after another, with a pause between them.</summary>
    void ShowUsableButtons(bool hasPageJustOpened)
    {
        for (var index = hiddenButtons.Count - 1; index >= 0; index--)
        {
            var hidden = hiddenButtons[index];
            var needsNoPause = hasPageJustOpened || hidden.HasTutorial || IsKnown(hidden);
            var canAppear = IsUsable(hidden) && (needsNoPause || CanRevealNextButton);
            if (canAppear)
            {
                hiddenButtons.RemoveAt(index);
                ShowButton(hidden, hasPageJustOpened);
            }
        }
    }

    /// <summary>Shows a button. A new one appears with an animation, unless the page has just opened and no tutorial explains the button.</summary>
    void ShowButton(HiddenButton hidden, bool hasPageJustOpened)
    {
        hidden.Layout.IgnoresLayout = hidden.NormallyIgnoresLayout;
        hidden.Button.LocalScale = Vector3.One;
        if (IsKnown(hidden))
            return;

        knownButtons!.Add(hidden.Button.Name);
        PlayerPrefs.SetObject(KnownButtonsKey, knownButtons);

        var isAnimated = hidden.HasTutorial || !hasPageJustOpened;
        if (isAnimated)
            AnimateButton(hidden.Button);

        // the next button without a tutorial then appears after a pause
        if (isAnimated && !hidden.HasTutorial)
            lastRevealTime = World.Time.ScaledSeconds;
    }

    /// <summary>Returns whether the button has already been revealed to the player.</summary>
    bool IsKnown(HiddenButton hidden) => knownButtons is null || knownButtons.Contains(hidden.Button.Name);

    /// <summary>Returns whether the player can use the button now. During the first tutorials, these are only the buttons that a tutorial explains.</summary>
    static bool IsUsable(HiddenButton hidden)
    {
        // a feature can deactivate its button, for example while there is no offer
        var hasActiveButton = hidden.Button.GetInBranch<Button>() is not null;
        if (!hasActiveButton)
            return false;

        if (!GuidedTutorial.HasStagesLeft)
            return hidden.IsUnlocked is null || hidden.IsUnlocked(hidden.Button);
        if (!hidden.HasTutorial)
            return false;

        // the button's tutorial is running now, or is already complete
        return HelperCore.CheckTutorial(hidden.Tutorial) || HelperCore.CheckTutorialHasCompleted(hidden.Tutorial);
    }

    /// <summary>Whether enough time has passed since the last new button, and the player sees the city's page without a popup or a tutorial.</summary>
    bool CanRevealNextButton =>
        World.Time.ScaledSeconds - lastRevealTime > SecondsBetweenButtons && !GameData.Pages.HasPopupOpen && !HelperCore.HasTutorial();

    static void AnimateButton(SceneObject button)
    {
        button.LocalScale = new(DropStartScale);
        button.TweenScale(Vector3.One, DropSeconds, Ease.BackOut);
        HelperCore.TriggerAudio("way_opens");
    }

    /// <param name="NormallyIgnoresLayout">Whether the visible button has a position of its own, instead of one in its row or column.</param>
    sealed record HiddenButton(
        SceneObject Button, LayoutElement Layout, bool NormallyIgnoresLayout, Func<SceneObject, bool>? IsUnlocked, TutorialStageType Tutorial)
    {
        public bool HasTutorial => Tutorial != TutorialStageType.None;
    }
}
