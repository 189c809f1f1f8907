using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Stands below the bar of balances for as long as a newcomer is led: one tap, and he is alone.</summary>
public sealed class SkipLessons : Component
{
    /// <summary>While he is led, this place is free on every screen: to its left lie the countdown of the energy and what an auction counts, below it begin windows and lists.</summary>
    const float Width = 116, Height = 26, TopBar = 78, Beside = 14;

    SceneObject button = null!;

    /// <summary>It steps aside for whatever is celebrated or asked.</summary>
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
