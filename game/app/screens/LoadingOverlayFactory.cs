using static Vantor.UI.StartScreenFactory;
using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>Creates the overlays that cover the screen while something loads.</summary>
public static class LoadingOverlayFactory
{
    const float FadeSeconds = 0.25f, CurtainSeconds = 0.45f;

    public static UILoadingScreen CreateLoadingScreen(SceneObject? parent)
    {
        var layer = Canvas.Create("loading overlays", CanvasSortOrder.LoadingOverlays, parent).Object;
        return layer.Add<UILoadingScreen>(screen =>
        {
            var overlays = screen.dictionaryLoadingScreen;
            overlays[LoadingScreenType.FULL_SCREEN] = new(AddTownOverlay(layer, screen));
            overlays[LoadingScreenType.MINIMAL] = new(AddWaitingOverlay(layer));
            overlays[LoadingScreenType.INTERN_AUCTION] = new(AddIconOverlay(layer, "auction hall", Theme.CurtainNight, icon: "hammer_dark"));
            overlays[LoadingScreenType.FADE_TRANSITION] = new(AddFadingOverlay(layer, "fade", Theme.CurtainNight));
            overlays[LoadingScreenType.SCENE_AUCTION] = AddSounds(AddDoorOverlay(layer, "auction door"), "gate_shut", "gate_open");
            overlays[LoadingScreenType.VISIT_GALLERY] = new(AddIconOverlay(layer, "visit to a gallery", Theme.CurtainTeal, icon: "people"));
            overlays[LoadingScreenType.PLAYER_GALLERY] = new(AddIconOverlay(layer, "own gallery", Theme.CurtainTeal, icon: "ribbon"));
            overlays[LoadingScreenType.GATE_TRANSITION] = AddSounds(AddDoorOverlay(layer, "gate"), "gate_shut", "gate_open");
            overlays[LoadingScreenType.FADE_CONSTRUCTION] = new(AddPaintersSheetOverlay(layer));
            overlays[LoadingScreenType.CLOUNDS_TRANSITION] = AddSounds(AddCloudOverlay(layer), AudioList.CLOUD_CLOSE, AudioList.CLOUD_OPEN);
            overlays[LoadingScreenType.INVISIBLE] = new(AddFadingOverlay(layer, "invisible", Theme.Transparent));
        });
    }

    /// <summary>Creates a loading screen that plays a sound when its overlay appears, and another one when it disappears.</summary>
    static LoadingScreen AddSounds(BaseTransition overlay, SoundName showSound, SoundName hideSound) => new(overlay)
    {
        showFeedbacks = overlay.Object.AddFeedbackEffects(new AudioFeedback(showSound)),
        hideFeedbacks = overlay.Object.AddFeedbackEffects(new AudioFeedback(hideSound)),
    };

    /// <summary>Creates a full-screen overlay that fades in and out.</summary>
    static CanvasGroupTransition AddFadingOverlay(SceneObject layer, string name, BoxStyle background, Action<SceneObject>? buildContent = null)
    {
        var cover = AddFullScreenObject(layer, name);
        var content = AddFullScreenObject(cover, "content");
        content.Add<BoxGraphic>(shape => shape.Style = background);
        buildContent?.Invoke(content);

        var transition = cover.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = content;
            fade.disableGOWhenDone = true;
            fade.movementTime = FadeSeconds;
        });
        transition.SetState(false);
        return transition;
    }

    /// <summary>Creates a spinner for operations that the player has to wait for.</summary>
    static DelayedOverlayTransition AddWaitingOverlay(SceneObject layer)
    {
        var cover = AddFullScreenObject(layer, "waiting");
        var content = AddFullScreenObject(cover, "content");
        content.Add<BoxGraphic>(static shape => shape.Style = Theme.LightOverlay);
        var spinnerBackground = content.AddChild("ground").PinAt(Anchor.Centre, size: new(116));
        spinnerBackground.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 28 });
        AddSpinner(content, Anchor.Centre, size: 72);

        var group = content.Add<CanvasGroup>();
        var transition = cover.Add<DelayedOverlayTransition>(overlay =>
        {
            overlay.content = content;
            overlay.canvasGroup = group;

            // hides the spinner while rewards fly over the screen
            overlay.shouldRestartDelay = () => layer.World.Scenes.Find<ParticlesBurstAndFollow>() is not null;
        });
        transition.SetState(false);
        return transition;
    }

    static SceneObject AddFullScreenObject(SceneObject parent, string name)
    {
        var child = parent.AddChild(name);
        child.Rect!.FillParent();
        return child;
    }

    /// <summary>Creates the loading screen with a picture of the town and the game's name.</summary>
    static BaseTransition AddTownOverlay(SceneObject layer, UILoadingScreen screen) =>
        AddFadingOverlay(layer, "picture of the town", Theme.CurtainTeal, cover =>
        {
            CityPictureFactory.AddCityPicture(cover);
            screen.loadingTextLocalization = AddLoadingText(cover);
            AddSpinner(cover, Anchor.BottomRight, size: 40, offset: new(-Theme.SpacingXL, 29));
        });

    /// <summary>Adds the word for "loading" at the lower right corner. It stays empty until the returned component is enabled.</summary>
    static LocalizedTextBinding AddLoadingText(SceneObject cover)
    {
        var text = cover.AddEmptyText(Theme.TextOnPicture with { Align = TextAlign.Right });
        text.PinAt(Anchor.BottomRight, size: new(300, 30), offset: new(-84, 34));
        var binding = text.Object.Add<LocalizedTextBinding>(created =>
        {
            created.TargetText = text;
            created.Enabled = false;
        });
        binding.SetText(GetStartUpText("loading"));
        return binding;
    }

    /// <summary>Creates a fading overlay with a spinner. The icon in the spinner's centre shows what place is loading.</summary>
    static BaseTransition AddIconOverlay(SceneObject layer, string name, BoxStyle background, string icon) =>
        AddFadingOverlay(layer, name, background, content =>
        {
            AddSpinner(content, Anchor.Centre, size: 190);
            var disc = content.AddChild("disc").PinAt(Anchor.Centre, size: new(118));
            disc.Add<BoxGraphic>(static shape => shape.Style = Theme.Knob with { CornerRadius = 80 });
            content.AddIcon(icon).PinAt(Anchor.Centre, size: new(68));
        });

    /// <summary>Adds a rotating ring of dots.</summary>
    static void AddSpinner(SceneObject cover, Vector2 anchor, float size, Vector2 offset = default)
    {
        const int DotCount = 10;
        var ring = cover.AddChild("ring").PinAt(anchor, size: new(size), offset: offset);

        // sets the pivot to the centre, around which the ring rotates, and keeps the ring at its place
        ring.Rect!.Pivot = new(0.5f);
        ring.Rect.AnchoredPosition += new Vector2((0.5f - anchor.X) * size, (0.5f - anchor.Y) * size);
        ring.Add<CachedUiLayer>();

        for (var index = 0; index < DotCount; index++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * index / DotCount);
            var dot = ring.AddChild("dot").PinAt(Anchor.Centre, size: new(size * 0.13f), offset: new Vector2(sin, cos) * size * 0.42f);
            var opacity = (index + 1f) / DotCount;
            dot.Add<BoxGraphic>(shape =>
            {
                shape.Style = Theme.Dot;
                shape.Tint = Colour.White.WithAlpha(opacity);
                shape.CatchesTouches = false;
            });
        }

        ring.Add<SpinnerAnimation>();
    }

    /// <summary>Creates the door of a storage unit that rolls down over the screen.</summary>
    static CurtainTransition AddDoorOverlay(SceneObject layer, string name)
    {
        var cover = AddFullScreenObject(layer, name);
        var door = cover.AddChild("door");
        door.Add<CachedUiLayer>();
        AddDoorSlats(door);
        AddDoorHandle(door);
        RandomItemPictures.AddPicturesToLoadingScreenDoor(door);

        // places the logo above the centre of the door, because a spinner may appear in the centre
        LogoFactory.AddLogo(door).PinAt(Anchor.Centre, size: LogoFactory.LogoSize, offset: new(0, 130));
        return AddCurtainTransition(cover, CurtainSeconds, [new(door, hiddenOffset: new(0, 1))]);
    }

    /// <summary>Covers the door with horizontal slats of the same height.</summary>
    static void AddDoorSlats(SceneObject door)
    {
        const int SlatCount = 12;
        for (var index = 0; index < SlatCount; index++)
        {
            var slat = door.AddChild("slat");
            slat.Rect!.FillParent();
            slat.Rect.AnchorMin = new(0, (float)index / SlatCount);
            slat.Rect.AnchorMax = new(1, (index + 1f) / SlatCount);
            slat.Add<BoxGraphic>(static shape => shape.Style = Theme.Slat);
        }
    }

    static void AddDoorHandle(SceneObject door)
    {
        // the handle is an open frame, because a filled one would look like an empty progress bar
        var handle = door.AddChild("handle").PinAt(Anchor.Bottom, size: new(150, 40), offset: new(0, 30));
        handle.AddBackground(Theme.SlatHandle);

        // the plates that fix both ends of the handle
        handle.AddChild("plate").PinAt(Anchor.Left, size: new(24, 52), offset: new(-6, 0)).AddBackground(Theme.SlatPlate);
        handle.AddChild("plate").PinAt(Anchor.Right, size: new(24, 52), offset: new(6, 0)).AddBackground(Theme.SlatPlate);
    }

    /// <summary>Creates a large sheet with splashes of paint that covers the screen while the skin of the city changes.</summary>
    static CurtainTransition AddPaintersSheetOverlay(SceneObject layer)
    {
        var cover = AddFullScreenObject(layer, "painter's sheet");
        var sheet = cover.AddChild("sheet");
        sheet.Add<CachedUiLayer>();
        sheet.Add<BoxGraphic>(static shape => shape.Style = new() { FillColour = Colour.FromHex("FBF6EA"), GradientBottomColour = Colour.FromHex("EDE3CC") });

        // the positions are fractions of the sheet's size
        AddSplash("8CCBE8", new(0.2f, 0.74f), 300);
        AddSplash("8FC46A", new(0.34f, 0.3f), 380);
        AddSplash("F7C948", new(0.72f, 0.7f), 240);
        AddSplash("E2574C", new(0.6f, 0.36f), 180);
        AddSplash("F2913D", new(0.84f, 0.24f), 130);
        AddSplash("9A6AD6", new(0.1f, 0.2f), 150);
        sheet.AddIcon("paint").PinAt(Anchor.Centre, size: new(110));
        return AddCurtainTransition(cover, FadeSeconds, [new(sheet, hiddenOffset: new(0, 1.05f))]);

        void AddSplash(string colour, Vector2 position, float width) =>
            sheet.AddChild("splash").PinAt(position, size: new(width, width * 0.78f))
                .AddBackground(new BoxStyle { FillColour = Colour.FromHex(colour).WithAlpha(0.6f), CornerRadius = 400 });
    }

    /// <summary>Creates two groups of clouds that meet in the middle of the screen.</summary>
    static CurtainTransition AddCloudOverlay(SceneObject layer)
    {
        var cover = AddFullScreenObject(layer, "clouds");
        var leftClouds = AddClouds(cover, "left", direction: -1);
        var rightClouds = AddClouds(cover, "right", direction: 1);
        return AddCurtainTransition(cover, CurtainSeconds, [new(leftClouds, hiddenOffset: new(-1.2f, 0)), new(rightClouds, hiddenOffset: new(1.2f, 0))]);
    }

    /// <summary>Covers half of the screen with clouds.</summary>
    /// <param name="direction">-1 for the left half, 1 for the right half.</param>
    static SceneObject AddClouds(SceneObject cover, string name, int direction)
    {
        var clouds = cover.AddChild(name);
        clouds.Add<CachedUiLayer>();

        // fills the outer part of the half behind the clouds
        var isLeft = direction < 0;
        var background = clouds.AddChild("rest");
        background.Rect!.FillParent();
        background.Rect.AnchorMin = new(isLeft ? 0 : 0.56f, 0);
        background.Rect.AnchorMax = new(isLeft ? 0.44f : 1, 1);
        background.Add<BoxGraphic>(static shape => shape.Style = Theme.CloudBackground);

        // draws lower clouds in front of higher ones, from above the upper edge of the screen to below its lower edge;
        // the fixed seed gives the clouds the same places each time
        var random = new Random(direction + 5);
        for (var height = 1.04f; height > -0.1f; height -= 0.17f)
            for (var column = 0; column < 5; column++)
            {
                var position = new Vector2(0.5f + direction * (0.03f + column * 0.12f), height);
                var cloud = clouds.AddChild("puff").PinAt(position, new(270 + random.Next(110)), new(random.Next(-30, 30), random.Next(-24, 24)));
                cloud.Rect!.Pivot = new(0.5f);
                cloud.Add<BoxGraphic>(static shape => shape.Style = Theme.Cloud);
            }

        return clouds;
    }

    /// <summary>Adds the transition that moves the parts of an overlay over the screen and away again. They are hidden at first.</summary>
    static CurtainTransition AddCurtainTransition(SceneObject cover, float seconds, CurtainTransition.MovingPart[] parts)
    {
        var transition = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = seconds;
            curtain.parts = parts;
        });
        transition.SetState(false);
        return transition;
    }
}

/// <summary>Rotates a spinner.</summary>
sealed class SpinnerAnimation : Component
{
    const float TurnsPerSecond = 0.8f;

    protected override void OnStep() => Object.LocalEulerAngles = new(0, 0, (float)(-360 * TurnsPerSecond * World.Time.RealSeconds % 360));
}
