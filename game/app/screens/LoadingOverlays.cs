using static Vantor.UI.StartScreenFactory;
using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>Creates the overlays that cover the screen while something loads.</summary>
public static class LoadingOverlays
{
    const float FadeTime = 0.25f, CurtainTime = 0.45f;

    public static UILoadingScreen Build(SceneObject? parent)
    {
        var layer = Canvas.Create("loading overlays", CanvasSortOrder.LoadingOverlays, parent).Object;
        return layer.Add<UILoadingScreen>(screen =>
        {
            var overlays = screen.dictionaryLoadingScreen;
            overlays[LoadingScreenType.FULL_SCREEN] = new(Picture(layer, out screen.loadingTextLocalization));
            overlays[LoadingScreenType.MINIMAL] = new(Waiting(layer));
            overlays[LoadingScreenType.INTERN_AUCTION] = new(Fade(layer, "auction hall", Theme.CurtainNight, static cover => Sign(cover, "hammer_dark")));
            overlays[LoadingScreenType.FADE_TRANSITION] = new(Fade(layer, "fade", Theme.CurtainNight));
            overlays[LoadingScreenType.SCENE_AUCTION] = Heard(Door(layer, "auction door"), "gate_shut", "gate_open");
            overlays[LoadingScreenType.VISIT_GALLERY] = new(Fade(layer, "visit to a gallery", Theme.CurtainTeal, static cover => Sign(cover, "people")));
            overlays[LoadingScreenType.PLAYER_GALLERY] = new(Fade(layer, "own gallery", Theme.CurtainTeal, static cover => Sign(cover, "ribbon")));
            overlays[LoadingScreenType.GATE_TRANSITION] = Heard(Door(layer, "gate"), "gate_shut", "gate_open");
            overlays[LoadingScreenType.FADE_CONSTRUCTION] = new(Sheet(layer));
            overlays[LoadingScreenType.CLOUNDS_TRANSITION] = Heard(Clouds(layer), AudioList.CLOUD_CLOSE, AudioList.CLOUD_OPEN);
            overlays[LoadingScreenType.INVISIBLE] = new(Fade(layer, "invisible", Theme.Transparent));
        });
    }

    static LoadingScreen Heard(BaseTransition cover, SoundName showSound, SoundName hideSound) => new(cover)
    {
        showFeedbacks = cover.Object.AddFeedbacks(new AudioFeedback(showSound)),
        hideFeedbacks = cover.Object.AddFeedbacks(new AudioFeedback(hideSound)),
    };

    /// <summary>Creates a full-screen overlay that fades in and out.</summary>
    static CanvasGroupTransition Fade(SceneObject layer, string name, BoxStyle background, Action<SceneObject>? buildContent = null)
    {
        var cover = Cover(layer, name);
        var content = Cover(cover, "content");
        content.Add<BoxGraphic>(shape => shape.Style = background);
        buildContent?.Invoke(content);
        var transition = cover.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = content;
            fade.disableGOWhenDone = true;
            fade.movementTime = FadeTime;
        });
        transition.SetState(false);
        return transition;
    }

    /// <summary>Creates a spinner for operations that the player has to wait for.</summary>
    static DelayedOverlayTransition Waiting(SceneObject layer)
    {
        var cover = Cover(layer, "waiting");
        var content = Cover(cover, "content");
        content.Add<BoxGraphic>(static shape => shape.Style = Theme.LightVeil);
        content.Child("ground").PinAt(new(0.5f), new(116)).Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { Radius = 28 });
        Spinner(content, new(0.5f), 72);
        var group = content.Add<CanvasGroup>();
        var transition = cover.Add<DelayedOverlayTransition>(overlay =>
        {
            overlay.content = content;
            overlay.group = group;
            // hides the spinner while rewards fly over the screen
            overlay.hasOtherMotion = () => layer.World.Scenes.Find<ParticlesBurstAndFollow>() is not null;
        });
        transition.SetState(false);
        return transition;
    }

    static SceneObject Cover(SceneObject layer, string name)
    {
        var cover = layer.Child(name);
        cover.Rect!.Stretch();
        return cover;
    }

    /// <summary>Creates the loading screen with a picture of the town and the game's name.</summary>
    static BaseTransition Picture(SceneObject layer, out Component? loadingText)
    {
        TextBinding? binding = null;
        var transition = Fade(layer, "picture of the town", Theme.CurtainTeal, cover =>
        {
            TownPicture.Build(cover);
            var text = cover.Text("", Theme.TextOnPicture with { Align = TextAlign.Right });
            text.Object.PinAt(new(1, 0), new(300, 30), new(-84, 34));
            binding = text.Object.Add<TextBinding>(created =>
            {
                created.Target = text;
                created.Enabled = false;
            });
            binding.Set(StartUpText("loading"));
            Spinner(cover, new(1, 0), 40, new(-Theme.SpacingXL, 29));
        });
        loadingText = binding;
        return transition;
    }

    /// <summary>Creates an icon of the place that is loading, inside a spinner.</summary>
    static void Sign(SceneObject cover, string icon)
    {
        Spinner(cover, new(0.5f), 190);
        cover.Child("disc").PinAt(new(0.5f), new(118)).Add<BoxGraphic>(static shape => shape.Style = Theme.Knob with { Radius = 80 });
        cover.Icon(icon).Object.PinAt(new(0.5f), new(68));
    }

    static void Spinner(SceneObject cover, Vector2 anchor, float size, Vector2 offset = default)
    {
        const int Dots = 10;
        var ring = cover.Child("ring").PinAt(anchor, new(size), offset);
        ring.Rect!.Pivot = new(0.5f);
        ring.Rect.AnchoredPosition += new Vector2((0.5f - anchor.X) * size, (0.5f - anchor.Y) * size);
        ring.Add<TextureLayer>();
        for (var index = 0; index < Dots; index++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * index / Dots);
            var dot = ring.Child("dot").PinAt(new(0.5f), new(size * 0.13f), new Vector2(sin, cos) * size * 0.42f);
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
    static CurtainTransition Door(SceneObject layer, string name)
    {
        const int Slats = 12;
        var cover = Cover(layer, name);
        var door = cover.Child("door");
        door.Add<TextureLayer>();
        for (var index = 0; index < Slats; index++)
        {
            var slat = door.Child("slat");
            slat.Rect!.Stretch();
            slat.Rect.AnchorMin = new(0, (float)index / Slats);
            slat.Rect.AnchorMax = new(1, (index + 1f) / Slats);
            slat.Add<BoxGraphic>(static shape => shape.Style = Theme.Slat);
        }
        // the handle is an open frame, because a filled one would look like an empty progress bar
        var handle = door.Child("handle").PinAt(new(0.5f, 0), new(150, 40), new(0, 30));
        handle.AddBackground(Theme.SlatHandle);
        foreach (var side in (int[])[0, 1])
            handle.Child("plate").PinAt(new(side, 0.5f), new(24, 52), new(side * 12 - 6, 0)).AddBackground(Theme.SlatPlate);
        RandomItemPictures.Build(door);
        // places the logo above the centre, because a spinner may appear there
        Logo.Build(door).PinAt(new(0.5f), Logo.Size, new(0, 130));
        var transition = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = CurtainTime;
            curtain.parts = [new(door, new(0, 1))];
        });
        transition.SetState(false);
        return transition;
    }

    /// <summary>Creates a painter's sheet that covers the screen while the city's appearance changes.</summary>
    static CurtainTransition Sheet(SceneObject layer)
    {
        var cover = Cover(layer, "painter's sheet");
        var sheet = cover.Child("sheet");
        sheet.Add<TextureLayer>();
        sheet.Add<BoxGraphic>(static shape => shape.Style = new() { Fill = Colour.FromHex("FBF6EA"), FillBelow = Colour.FromHex("EDE3CC") });
        ReadOnlySpan<(string Colour, float X, float Y, float Size)> splashes =
            [("8CCBE8", 0.2f, 0.74f, 300), ("8FC46A", 0.34f, 0.3f, 380), ("F7C948", 0.72f, 0.7f, 240),
                ("E2574C", 0.6f, 0.36f, 180), ("F2913D", 0.84f, 0.24f, 130), ("9A6AD6", 0.1f, 0.2f, 150)];
        foreach (var (colour, x, y, size) in splashes)
            sheet.Child("splash").PinAt(new(x, y), new(size, size * 0.78f))
                .AddBackground(new BoxStyle { Fill = Colour.FromHex(colour).WithAlpha(0.6f), Radius = 400 });
        sheet.Icon("paint").Object.PinAt(new(0.5f), new(110));
        var transition = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = FadeTime;
            curtain.parts = [new(sheet, new(0, 1.05f))];
        });
        transition.SetState(false);
        return transition;
    }

    /// <summary>Creates two groups of clouds that meet in the middle of the screen.</summary>
    static CurtainTransition Clouds(SceneObject layer)
    {
        var cover = Cover(layer, "clouds");
        var transition = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = CurtainTime;
            curtain.parts = [new(AddClouds("left", -1), new(-1.2f, 0)), new(AddClouds("right", 1), new(1.2f, 0))];
        });
        transition.SetState(false);
        return transition;

        SceneObject AddClouds(string name, int side)
        {
            var bank = cover.Child(name);
            bank.Add<TextureLayer>();
            var background = bank.Child("rest");
            background.Rect!.Stretch();
            background.Rect.AnchorMin = new(side < 0 ? 0 : 0.56f, 0);
            background.Rect.AnchorMax = new(side < 0 ? 0.44f : 1, 1);
            background.Add<BoxGraphic>(static shape => shape.Style = Theme.CloudRest);
            var random = new Random(side + 5);
            // draws lower clouds in front of higher ones
            for (var height = 1.04f; height > -0.1f; height -= 0.17f)
                for (var column = 0; column < 5; column++)
                {
                    var position = new Vector2(0.5f + side * (0.03f + column * 0.12f), height);
                    var cloud = bank.Child("puff").PinAt(position, new(270 + random.Next(110)), new(random.Next(-30, 30), random.Next(-24, 24)));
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

    protected override void OnStep() => Object.LocalAngles = new(0, 0, (float)(-360 * TurnsPerSecond * World.Time.RealSeconds % 360));
}
