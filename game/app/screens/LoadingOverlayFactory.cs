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
            overlays[LoadingScreenType.FULL_SCREEN] = new(AddTownOverlay(layer, out screen.loadingTextLocalization));
            overlays[LoadingScreenType.MINIMAL] = new(AddWaitingOverlay(layer));
            overlays[LoadingScreenType.INTERN_AUCTION] =
                new(AddFadingOverlay(layer, "auction hall", Theme.CurtainNight, static cover => AddIconWithSpinner(cover, "hammer_dark")));
            overlays[LoadingScreenType.FADE_TRANSITION] = new(AddFadingOverlay(layer, "fade", Theme.CurtainNight));
            overlays[LoadingScreenType.SCENE_AUCTION] = AddSounds(AddDoorOverlay(layer, "auction door"), "gate_shut", "gate_open");
            overlays[LoadingScreenType.VISIT_GALLERY] =
                new(AddFadingOverlay(layer, "visit to a gallery", Theme.CurtainTeal, static cover => AddIconWithSpinner(cover, "people")));
            overlays[LoadingScreenType.PLAYER_GALLERY] =
                new(AddFadingOverlay(layer, "own gallery", Theme.CurtainTeal, static cover => AddIconWithSpinner(cover, "ribbon")));
            overlays[LoadingScreenType.GATE_TRANSITION] = AddSounds(AddDoorOverlay(layer, "gate"), "gate_shut", "gate_open");
            overlays[LoadingScreenType.FADE_CONSTRUCTION] = new(AddPaintersSheetOverlay(layer));
            overlays[LoadingScreenType.CLOUNDS_TRANSITION] = AddSounds(AddCloudOverlay(layer), AudioList.CLOUD_CLOSE, AudioList.CLOUD_OPEN);
            overlays[LoadingScreenType.INVISIBLE] = new(AddFadingOverlay(layer, "invisible", Theme.Transparent));
        });
    }

    static LoadingScreen AddSounds(BaseTransition cover, SoundName showSound, SoundName hideSound) => new(cover)
    {
        showFeedbacks = cover.Object.AddFeedbackEffects(new AudioFeedback(showSound)),
        hideFeedbacks = cover.Object.AddFeedbackEffects(new AudioFeedback(hideSound)),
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
        content.AddChild("ground").PinAt(Anchor.Centre, size: new(116)).Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 28 });
        AddSpinner(content, new(0.5f), 72);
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

    static SceneObject AddFullScreenObject(SceneObject layer, string name)
    {
        var cover = layer.AddChild(name);
        cover.Rect!.FillParent();
        return cover;
    }

    /// <summary>Creates the loading screen with a picture of the town and the game's name.</summary>
    static BaseTransition AddTownOverlay(SceneObject layer, out Component? loadingText)
    {
        LocalizedTextBinding? binding = null;
        var transition = AddFadingOverlay(layer, "picture of the town", Theme.CurtainTeal, cover =>
        {
            CityPictureFactory.AddCityPicture(cover);
            var text = cover.AddEmptyText(Theme.TextOnPicture with { Align = TextAlign.Right });
            text.PinAt(Anchor.BottomRight, size: new(300, 30), offset: new(-84, 34));
            binding = text.Object.Add<LocalizedTextBinding>(created =>
            {
                created.TargetText = text;
                created.Enabled = false;
            });
            binding.SetText(GetStartUpText("loading"));
            AddSpinner(cover, new(1, 0), 40, new(-Theme.SpacingXL, 29));
        });
        loadingText = binding;
        return transition;
    }

    /// <summary>Adds a spinner with an icon in its centre, which shows what place is loading.</summary>
    static void AddIconWithSpinner(SceneObject cover, string icon)
    {
        AddSpinner(cover, new(0.5f), 190);
        cover.AddChild("disc").PinAt(Anchor.Centre, size: new(118)).Add<BoxGraphic>(static shape => shape.Style = Theme.Knob with { CornerRadius = 80 });
        cover.AddIcon(icon).PinAt(Anchor.Centre, size: new(68));
    }

    static void AddSpinner(SceneObject cover, Vector2 anchor, float size, Vector2 offset = default)
    {
        const int Dots = 10;
        var ring = cover.AddChild("ring").PinAt(anchor, size: new(size), offset: offset);
        ring.Rect!.Pivot = new(0.5f);
        ring.Rect.AnchoredPosition += new Vector2((0.5f - anchor.X) * size, (0.5f - anchor.Y) * size);
        ring.Add<CachedUiLayer>();
        for (var index = 0; index < Dots; index++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * index / Dots);
            var dot = ring.AddChild("dot").PinAt(Anchor.Centre, size: new(size * 0.13f), offset: new Vector2(sin, cos) * size * 0.42f);
            dot.Add<BoxGraphic>(shape =>
            {
                shape.Style = Theme.Dot;
                shape.Tint = Colour.White.WithAlpha((index + 1f) / Dots);
                shape.CatchesTouches = false;
            });
        }

        ring.Add<SpinnerAnimation>();
    }

    /// <summary>Creates the door of a storage unit that rolls down over the screen.</summary>
    static CurtainTransition AddDoorOverlay(SceneObject layer, string name)
    {
        const int Slats = 12;
        var cover = AddFullScreenObject(layer, name);
        var door = cover.AddChild("door");
        door.Add<CachedUiLayer>();
        for (var index = 0; index < Slats; index++)
        {
            var slat = door.AddChild("slat");
            slat.Rect!.FillParent();
            slat.Rect.AnchorMin = new(0, (float)index / Slats);
            slat.Rect.AnchorMax = new(1, (index + 1f) / Slats);
            slat.Add<BoxGraphic>(static shape => shape.Style = Theme.Slat);
        }

        // the handle is an open frame, because a filled one would look like an empty progress bar
        var handle = door.AddChild("handle").PinAt(Anchor.Bottom, size: new(150, 40), offset: new(0, 30));
        handle.AddBackground(Theme.SlatHandle);
        foreach (var side in (int[])[0, 1])
            handle.AddChild("plate").PinAt(new(side, 0.5f), size: new(24, 52), offset: new(side * 12 - 6, 0)).AddBackground(Theme.SlatPlate);
        RandomItemPictures.AddPicturesToLoadingScreenDoor(door);

        // places the logo above the centre of the door, because a spinner may appear in the centre
        LogoFactory.AddLogo(door).PinAt(Anchor.Centre, size: LogoFactory.LogoSize, offset: new(0, 130));
        var transition = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = CurtainSeconds;
            curtain.parts = [new(door, new(0, 1))];
        });
        transition.SetState(false);
        return transition;
    }

    /// <summary>Creates a large sheet with splashes of paint that covers the screen while the skin of the city changes.</summary>
    static CurtainTransition AddPaintersSheetOverlay(SceneObject layer)
    {
        var cover = AddFullScreenObject(layer, "painter's sheet");
        var sheet = cover.AddChild("sheet");
        sheet.Add<CachedUiLayer>();
        sheet.Add<BoxGraphic>(static shape => shape.Style = new() { FillColour = Colour.FromHex("FBF6EA"), GradientBottomColour = Colour.FromHex("EDE3CC") });
        ReadOnlySpan<(string Colour, float X, float Y, float Size)> splashes =
            [("8CCBE8", 0.2f, 0.74f, 300), ("8FC46A", 0.34f, 0.3f, 380), ("F7C948", 0.72f, 0.7f, 240),
                ("E2574C", 0.6f, 0.36f, 180), ("F2913D", 0.84f, 0.24f, 130), ("9A6AD6", 0.1f, 0.2f, 150)];
        foreach (var (colour, x, y, size) in splashes)
            sheet.AddChild("splash").PinAt(new(x, y), size: new(size, size * 0.78f))
                .AddBackground(new BoxStyle { FillColour = Colour.FromHex(colour).WithAlpha(0.6f), CornerRadius = 400 });
        sheet.AddIcon("paint").PinAt(Anchor.Centre, size: new(110));
        var transition = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = FadeSeconds;
            curtain.parts = [new(sheet, new(0, 1.05f))];
        });
        transition.SetState(false);
        return transition;
    }

    /// <summary>Creates two groups of clouds that meet in the middle of the screen.</summary>
    static CurtainTransition AddCloudOverlay(SceneObject layer)
    {
        var cover = AddFullScreenObject(layer, "clouds");
        var transition = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = CurtainSeconds;
            curtain.parts = [new(AddClouds("left", -1), new(-1.2f, 0)), new(AddClouds("right", 1), new(1.2f, 0))];
        });
        transition.SetState(false);
        return transition;

        SceneObject AddClouds(string name, int side)
        {
            var bank = cover.AddChild(name);
            bank.Add<CachedUiLayer>();
            var background = bank.AddChild("rest");
            background.Rect!.FillParent();
            background.Rect.AnchorMin = new(side < 0 ? 0 : 0.56f, 0);
            background.Rect.AnchorMax = new(side < 0 ? 0.44f : 1, 1);
            background.Add<BoxGraphic>(static shape => shape.Style = Theme.CloudBackground);
            var random = new Random(side + 5);

            // draws lower clouds in front of higher ones
            for (var height = 1.04f; height > -0.1f; height -= 0.17f)
                for (var column = 0; column < 5; column++)
                {
                    var position = new Vector2(0.5f + side * (0.03f + column * 0.12f), height);
                    var cloud = bank.AddChild("puff").PinAt(position, new(270 + random.Next(110)), new(random.Next(-30, 30), random.Next(-24, 24)));
                    cloud.Rect!.Pivot = new(0.5f);
                    cloud.Add<BoxGraphic>(static shape => shape.Style = Theme.Cloud);
                }

            return bank;
        }
    }
}

/// <summary>Rotates a spinner.</summary>
sealed class SpinnerAnimation : Component
{
    const float TurnsPerSecond = 0.8f;

    protected override void OnStep() => Object.LocalEulerAngles = new(0, 0, (float)(-360 * TurnsPerSecond * World.Time.RealSeconds % 360));
}
