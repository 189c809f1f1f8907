using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A button below the top bar that ends the introduction for new players. It is visible while the introduction runs.</summary>
public sealed class SkipLessons : Component
{
    /// <summary>Size and position. During the introduction this area is free on all screens.</summary>
    const float Width = 116, Height = 26, TopBar = 78, Beside = 14;

    SceneObject button = null!;

    /// <summary>True if a popup or a collection page is open. The button is hidden then.</summary>
    static bool HasWindow => Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen || RuntimeCollectionScriptableData.globalCollectionPageIsOpen;

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        var isLed = LedPart.IsUnderWay && !WaitRequirementScreen.IsCovered && !HasWindow && Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController is { tutorialGroupList.Count: > 0 };
        if (button.ActiveSelf != isLed)
            button.SetActive(isLed);
    }

    public static void Build(SceneObject owner)
    {
        var canvas = Canvas.Create("skip the lessons", LastingSystems.DialogOrder + 1, owner).Object;
        canvas.Add<SkipLessons>(one =>
        {
            var button = canvas.ActionButton(Style.Dark, new LocalizedText(Texts.Guide, "skip_lessons"), LedPart.End, Width, Height, "skip lessons");
            button.Object.Add<TagIgnoreDisableComponent>(static tag => tag.addChildrens = true);
            button.textButton!.Style = button.textButton.Style with { Size = 13, MinSize = 11 };
            one.button = button.Object.Pinned(Vector2.One, new(Width, Height), new(-Beside, -TopBar));
            one.button.SetActive(false);
        });
    }
}
