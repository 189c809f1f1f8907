using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A button below the top bar that ends the introduction for new players. It is visible while the introduction runs.</summary>
public sealed class SkipTutorialButton : Component
{
    /// <summary>Size and position. During the introduction this area is free on all screens.</summary>
    const float Width = 116, Height = 26, TopBar = 78, RightMargin = 14;

    SceneObject button = null!;

    /// <summary>True if a popup or a collection page is open. The button is hidden then.</summary>
    static bool HasWindow => DataContainers.Get<RuntimePagesScriptable>().Data.HasPopupOpen || RuntimeCollectionScriptableData.globalCollectionPageIsOpen;

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        var isLed = GuidedTutorial.IsUnfinishedOrPlaying && !WaitRequirementNoLoadingScreen.IsLoadingScreenShown && !HasWindow
            && DataContainers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController is { tutorialGroupList.Count: > 0 };
        if (button.ActiveSelf != isLed)
            button.SetActive(isLed);
    }

    public static void Build(SceneObject owner)
    {
        var canvas = Canvas.Create("skip the lessons", PersistentSystems.DialogOrder + 1, owner).Object;
        canvas.Add<SkipTutorialButton>(one =>
        {
            var button = canvas.ActionButton(ButtonStyle.Dark,
                new LocalizedText(Texts.Guide, "skip_lessons"), GuidedTutorial.Abort, Width, Height, "skip lessons");
            button.Object.Add<TagIgnoreDisableComponent>(static tag => tag.addChildrens = true);
            button.textButton!.Style = button.textButton.Style with { Size = 13, MinSize = 11 };
            one.button = button.Object.PinAt(Vector2.One, new(Width, Height), new(-RightMargin, -TopBar));
            one.button.SetActive(false);
        });
    }
}
