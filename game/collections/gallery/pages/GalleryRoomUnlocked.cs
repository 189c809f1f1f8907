namespace Vantor;

/// <summary>The page that appears after a gallery room was bought, until the player continues.</summary>
public class GalleryRoomUnlocked : Component
{
    public GalleryView galleryView = null!;
    public List<ParticleEffect> particleSystems = [];
    public PlayAudioData sound = new() { audioClip = AudioList.COLLECTIONS_REVEAL, audioType = AudioType.SFX };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("unlocked room").FillParent();
        var content = root.AddChild("content").FillParent();
        var view = root.Add<GalleryRoomUnlocked>(static view =>
        {
            view.galleryView = GalleryScene.CurrentGalleryView;
            view.particleSystems = GalleryScene.ConfettiEffects;
        });

        AddSign(content);
        AddContinueButton(content, view);

        var fade = content.AddFadeInAndOut(0.4f);
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onEnterPage.Add(view.OnEnterPage);
        return page;
    }

    /// <summary>Adds the sign which says that the room now belongs to the player.</summary>
    static void AddSign(SceneObject content)
    {
        var sign = content.AddChild("sign").PinAt(Anchor.Top, size: new(520, 84), offset: new(0, -110));
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 28 });
        sign.AddText(new LocalizedText(TextTables.Gallery, "room_is_yours"), Theme.TextOnGlass with { FontSize = 32 }).FillParent(Theme.SpacingM);
    }

    /// <summary>Adds the button that closes the page. The Enter key and the back key press it, too.</summary>
    static void AddContinueButton(SceneObject content, GalleryRoomUnlocked view)
    {
        var continueButton = content.AddActionButton(ButtonStyle.Accent,
            new LocalizedText(TextTables.Rewards, "continue"), view.Continue, width: 260, height: 64, name: "continue").PressOnEnterKey();
        continueButton.Object.PinAt(Anchor.Bottom, size: new(260, 64), offset: new(0, Theme.SpacingXL));
        continueButton.Object.Add<BackButtonUI>(backKey => backKey.button = continueButton.button);
    }

    /// <summary>Celebrates the new room: removes its dust sheets and throws confetti.</summary>
    public void OnEnterPage()
    {
        Send(new TriggerAudio(sound));
        galleryView.GetCurrentRoomView()?.RemoveDustSheets();
        particleSystems.ForEach(static particles => particles.Play());
    }

    /// <summary>Ends the confetti, and opens the normal page of the room.</summary>
    public void Continue()
    {
        particleSystems.ForEach(static particles => particles.Stop());
        galleryView.ReloadPage();
    }
}
