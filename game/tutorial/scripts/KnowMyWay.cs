namespace Vantor.Tutorial;

/// <summary>Stands in a corner for as long as a newcomer is led: one tap, and he is alone.</summary>
public sealed class KnowMyWay : Component
{
    SceneObject button = null!;

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        var isLed = LedPart.IsLeading && Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController is { currentStagePlaying.tutorialStageType: not TutorialStageType.None };
        if (button.ActiveSelf != isLed)
            button.SetActive(isLed);
    }

    public static void Build(SceneObject owner)
    {
        var canvas = Canvas.Create("know my way", LastingSystems.DialogOrder + 1, owner).Object;
        canvas.Add<KnowMyWay>(one =>
        {
            var button = canvas.ActionButton(Style.Quiet, new LocalizedText(Texts.Guide, "i_know_my_way"), LedPart.End, 190, 40, "i know my way");
            button.Object.Pinned(new(0, 0), new(190, 40), new(Theme.Space, Theme.Space));
            button.Object.Add<TagIgnoreDisableComponent>(static tag => tag.addChildrens = true);
            one.button = button.Object;
            one.button.SetActive(false);
        });
    }
}
