using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Stands below the bar of balances for as long as a newcomer is led: one tap, and he is alone.</summary>
public sealed class SkipLessons : Component
{
    /// <summary>On every screen this place is free: to its right lie the countdown of the energy, the town's buttons and what closes a window, below it begin windows and lists.</summary>
    const float Width = 128, Height = 26, TopBar = 75, Beside = 212;

    SceneObject button = null!;

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        var isLed = LedPart.IsUnderWay && !WaitRequirementScreen.IsCovered && Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController is { tutorialGroupList.Count: > 0 };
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
