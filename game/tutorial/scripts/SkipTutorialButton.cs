using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A button that ends the guided part of the tutorial. It is visible during this part.</summary>
public sealed class SkipTutorialButton : Component
{
    /// <summary>The button's size, and its distances to the top and to the right edge of the screen.</summary>
    const float Width = 116, Height = 26, TopMargin = 78, RightMargin = 14;

    SceneObject button = null!;

    /// <summary>True while a popup is open. The button that skips the tutorial is hidden during this time.</summary>
    static bool HasOpenPopup => GameData.Pages.HasPopupOpen || RuntimeCollectionScriptableData.globalCollectionPageIsOpen;

    /// <summary>Shows the button while there is a tutorial to skip, and hides it behind popups and loading screens.</summary>
    protected override void OnStep()
    {
        // once in several frames is often enough
        if (!HelperCore.IsFrameToUpdate())
            return;

        // the tutorial's stages are created when the first scene is loaded
        var areStagesCreated = GameData.Get<RuntimePlayerTutorialScriptable>().AreStagesCreated;
        var canSkipTutorial = GuidedTutorial.IsPlayingOrHasStagesLeft && areStagesCreated;
        var isScreenFree = !WaitRequirementNoLoadingScreen.IsLoadingScreenShown && !HasOpenPopup;
        var isVisible = canSkipTutorial && isScreenFree;
        if (button.IsActiveSelf != isVisible)
            button.SetActive(isVisible);
    }

    /// <summary>Creates the button above all pages. It is hidden at first.</summary>
    public static void Build(SceneObject parent)
    {
        var canvas = Canvas.Create("skip the lessons", PersistentSystems.DialogSortOrder + 1, parent).Object;
        canvas.Add<SkipTutorialButton>(skipButton =>
        {
            var text = new LocalizedText(TextTables.TutorialTableName, "skip_lessons");
            var button = canvas.AddActionButton(ButtonStyle.Dark, text, GuidedTutorial.Abort, Width, Height, name: "skip lessons");

            // this tag lets the button work while the tutorial blocks taps on everything else
            button.Object.Add<TagIgnoreDisableComponent>(static tag => tag.addChildrens = true);
            var label = button.textButton!;
            label.Style = label.Style with { FontSize = 13, MinFontSize = 11 };
            skipButton.button = button.Object.PinAt(Anchor.TopRight, size: new(Width, Height), offset: new(-RightMargin, -TopMargin));
            skipButton.button.SetActive(false);
        });
    }
}
