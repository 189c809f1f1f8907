namespace Vantor;

/// <summary>The page that appears after a gallery room was bought, until the player continues.</summary>
public class GalleryRoomUnlocked : Component
{
    public GalleryView galleryView = null!;
    public List<ParticleEffect> particleSystems = [];
    public PlayAudioData sound = new() { audioClip = AudioList.COLLECTIONS_REVEAL, audioType = AudioType.SFX };

    public static UIPage Build(SceneObject canvas)
    {
        const float width = 520;
        var root = canvas.Child("unlocked room").FillParent();
        var content = root.Child("content").FillParent();
        var unlocked = root.Add<GalleryRoomUnlocked>(static one =>
        {
            one.galleryView = GalleryScene.View;
            one.particleSystems = GalleryScene.Confetti;
        });
        var sign = content.Child("sign").PinAt(new(0.5f, 1), new(width, 84), new(0, -110));
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { Radius = 28 });
        sign.Text(new LocalizedText(Texts.Gallery, "room_is_yours"), Theme.TextOnGlass with { Size = 32 }).Object.FillParent(Theme.SpacingM);
        var continueButton = content.ActionButton(ButtonStyle.Go,
            new LocalizedText(Texts.Gains, "continue"), unlocked.Continue, 260, 64, "continue").PressOnEnter();
        continueButton.Object.PinAt(new(0.5f, 0), new(260, 64), new(0, Theme.SpacingXL)).Add<BackButtonUI>(back => back.button = continueButton.button);
        var fade = content.Fade(0.4f);
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onEnterPage.Add(unlocked.OnEnterPage);
        return page;
    }

    public void OnEnterPage()
    {
        Send(new TriggerAudio(sound));
        galleryView.GetCurrentRoomView()?.RemoveSheets();
        particleSystems.ForEach(static particles => particles.Play());
    }

    public void Continue()
    {
        particleSystems.ForEach(static particles => particles.Stop());
        galleryView.ReloadPage();
    }
}
