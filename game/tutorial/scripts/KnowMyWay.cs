namespace Vantor.Tutorial;

/// <summary>Stands in a corner for as long as a newcomer is led: one tap, and he is alone.</summary>
public sealed class KnowMyWay : Component
{
    const float Width = 190, Height = 40, TopBar = 84;

    SceneObject button = null!;

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        var isLed = LedPart.IsLeading && Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController is { currentStagePlaying.tutorialStageType: not TutorialStageType.None };
        if (button.ActiveSelf != isLed)
            button.SetActive(isLed);
        if (isLed)
            Place(Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen);
    }

    /// <summary>Pages leave the right below the top bar free, popups the foot of the screen.</summary>
    void Place(bool isBelow) => button.Pinned(isBelow ? Vector2.Zero : Vector2.One, new(Width, Height), isBelow ? new(Theme.Space) : new(-Theme.Space, -TopBar));

    public static void Build(SceneObject owner)
    {
        var canvas = Canvas.Create("know my way", LastingSystems.DialogOrder + 1, owner).Object;
        canvas.Add<KnowMyWay>(one =>
        {
            var button = canvas.ActionButton(Style.Quiet, new LocalizedText(Texts.Guide, "i_know_my_way"), LedPart.End, Width, Height, "i know my way");
            button.Object.Add<TagIgnoreDisableComponent>(static tag => tag.addChildrens = true);
            one.button = button.Object;
            one.Place(isBelow: false);
            one.button.SetActive(false);
        });
    }
}
