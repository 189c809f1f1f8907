using static Vantor.UI.StartUpScreenFactory;
using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>Creates the overlays that cover the screen while something loads.</summary>
public static class LoadingOverlayFactory
{
    const float FadeSeconds = 0.25f, CurtainSeconds = 0.45f, DoorSeconds = 0.55f;

    /// <summary>The ends of the streams of paint that cover the screen, as fractions of the screen's height.</summary>
    const float PaintStreamBottom = -0.3f, PaintStreamTop = 1.05f;

    /// <summary>A corner radius that makes all objects here round.</summary>
    const float FullyRound = 400;

    static readonly BoxStyle sheetStyle = new() { FillColour = Colour.FromHex("FBF6EA"), GradientBottomColour = Colour.FromHex("EDE3CC") };

    public static UILoadingScreen CreateLoadingScreen(SceneObject? parent)
    {
        var layer = Canvas.Create("loading overlays", CanvasSortOrder.LoadingOverlays, parent).Object;
        return layer.Add<UILoadingScreen>(screen =>
        {
            var overlays = screen.dictionaryLoadingScreen;
            overlays[LoadingScreenType.FULL_SCREEN] = new(AddTownOverlay(layer, screen));
            overlays[LoadingScreenType.MINIMAL] = new(AddWaitingOverlay(layer, screen));
            overlays[LoadingScreenType.INTERN_AUCTION] = new(AddIconOverlay(layer, "auction hall", Theme.CurtainNight, icon: "hammer_dark"));
            overlays[LoadingScreenType.FADE_TRANSITION] = new(AddFadingOverlay(layer, "fade", Theme.CurtainNight));
            overlays[LoadingScreenType.SCENE_AUCTION] = CreateDoor(layer, "auction door");
            overlays[LoadingScreenType.VISIT_GALLERY] = new(AddIconOverlay(layer, "visit to a gallery", Theme.CurtainTeal, icon: "people"));
            overlays[LoadingScreenType.PLAYER_GALLERY] = new(AddIconOverlay(layer, "own gallery", Theme.CurtainTeal, icon: "ribbon"));
            overlays[LoadingScreenType.GATE_TRANSITION] = CreateDoor(layer, "gate");
            overlays[LoadingScreenType.FADE_CONSTRUCTION] = new(AddPaintOverlay(layer));
            overlays[LoadingScreenType.CLOUNDS_TRANSITION] = CreateClouds(layer);

            // this one only blocks touches
            overlays[LoadingScreenType.INVISIBLE] = new(AddFadingOverlay(layer, "invisible", Theme.Transparent));
        });
    }

    static LoadingScreen CreateDoor(SceneObject layer, string name) =>
        CreateWithSounds(AddDoorOverlay(layer, name), showSound: "gate_shut", hideSound: "gate_open");

    static LoadingScreen CreateClouds(SceneObject layer) =>
        CreateWithSounds(AddCloudOverlay(layer), showSound: AudioList.CLOUD_CLOSE, hideSound: AudioList.CLOUD_OPEN);

    /// <summary>Creates a loading screen that plays a sound when its overlay appears, and another one when it disappears.</summary>
    static LoadingScreen CreateWithSounds(BaseTransition overlay, SoundName showSound, SoundName hideSound) => new(overlay)
    {
        showFeedbacks = overlay.Object.AddFeedbackEffects(new AudioFeedback(showSound)),
        hideFeedbacks = overlay.Object.AddFeedbackEffects(new AudioFeedback(hideSound)),
    };

    /// <summary>Creates a full-screen overlay that fades in and out. It is hidden at first.</summary>
    static CanvasGroupTransition AddFadingOverlay(SceneObject layer, string name, BoxStyle background, Action<SceneObject>? buildContent = null)
    {
        var cover = AddFullScreenObject(layer, name);
        var content = AddFullScreenObject(cover, "content");
        content.Add<BoxGraphic>(shape => shape.Style = background);
        buildContent?.Invoke(content);

        // the transition belongs to the outer object, because it deactivates the content while the overlay is hidden
        var transition = cover.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = content;
            fade.disableGOWhenDone = true;
            fade.movementTime = FadeSeconds;
        });
        transition.SetState(doEnable: false);
        return transition;
    }

    /// <summary>Creates a spinner that appears if the player has to wait for some time. It is hidden at first.</summary>
    static DelayedOverlayTransition AddWaitingOverlay(SceneObject layer, UILoadingScreen screen)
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

            // the delay before the spinner begins only when none of these is visible any more, because they already show that the game is working
            overlay.shouldRestartDelay = () => IsTownPictureVisible() || AreRewardsFlying() || IsPlayerPaying();
        });
        transition.SetState(doEnable: false);
        return transition;

        bool IsTownPictureVisible() => screen.IsShow(LoadingScreenType.FULL_SCREEN);

        bool AreRewardsFlying() => layer.World.Scenes.Find<ParticlesBurstAndFollow>() is not null;

        bool IsPlayerPaying() => layer.World.Scenes.Find<PaymentWindow>() is not null;
    }

    static SceneObject AddFullScreenObject(SceneObject parent, string name)
    {
        var child = parent.AddChild(name);
        child.Rect!.FillParent();
        return child;
    }

    /// <summary>Creates the loading screen with a picture of the town and the game's name. Clouds cover the screen when it appears and disappears, because the
    /// picture and the real town would look confusing through each other.</summary>
    static BehindCurtainTransition AddTownOverlay(SceneObject layer, UILoadingScreen screen)
    {
        var cover = AddFullScreenObject(layer, "picture of the town");
        var content = AddFullScreenObject(cover, "content");
        content.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
        CityPictureFactory.AddCityPicture(content);
        screen.loadingTextLocalization = AddLoadingText(content);
        AddSpinner(content, Anchor.BottomRight, size: 40, offset: new(-Theme.SpacingXL, 29));

        var clouds = AddCloudOverlay(cover);
        var transition = cover.Add<BehindCurtainTransition>(overlay =>
        {
            overlay.element = content;
            overlay.group = cover.Add<CanvasGroup>();
            overlay.curtain = clouds;
        });
        transition.SetState(doEnable: false);
        return transition;
    }

    /// <summary>Adds the word for "loading" beside the spinner at the lower right corner. It appears when the returned component is enabled.</summary>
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
        var ring = cover.AddChild("ring").PinAt(anchor, size: new(size), offset: offset);
        LetRotateAroundCentre(ring.Rect!);
        ring.Add<CachedUiLayer>();
        AddSpinnerDots(ring, size);
        ring.Add<SpinnerAnimation>();
    }

    /// <summary>Changes the pivot of an object, but leaves the object where it is.</summary>
    static void LetRotateAroundCentre(AnchoredRect rect)
    {
        var pivotMovement = (Anchor.Centre - rect.Pivot) * rect.SizeDelta;
        rect.Pivot = Anchor.Centre;
        rect.AnchoredPosition += pivotMovement;
    }

    /// <summary>Adds the dots clockwise, from an almost transparent one to an opaque one.</summary>
    static void AddSpinnerDots(SceneObject ring, float ringSize)
    {
        const int DotCount = 10;
        for (var index = 0; index < DotCount; index++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * index / DotCount);
            var positionOnRing = new Vector2(sin, cos) * ringSize * 0.42f;
            var opacity = (index + 1f) / DotCount;

            var dot = ring.AddChild("dot").PinAt(Anchor.Centre, size: new(ringSize * 0.13f), offset: positionOnRing);
            dot.Add<BoxGraphic>(shape =>
            {
                shape.Style = Theme.Dot;
                shape.Tint = Colour.White.WithAlpha(opacity);
                shape.CatchesTouches = false;
            });
        }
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
        var logo = LogoFactory.AddLogo(door).PinAt(Anchor.Centre, size: LogoFactory.LogoSize, offset: new(0, 130));
        logo.Add<HoppingLetters>();

        // 1 is the height of the screen
        var aboveScreen = new Vector2(0, 1);
        return AddCurtainTransition(cover, DoorSeconds, [new(door, hiddenOffset: aboveScreen)]);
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

    /// <summary>Creates streams of paint that run down the screen while the skin of the city changes.</summary>
    static CurtainTransition AddPaintOverlay(SceneObject layer)
    {
        // each stream begins at another height above the screen, so that their lower ends aren't in a line. 1 is the height of the screen
        (string Colour, float ExtraHeight)[] streams =
        [
            ("F2913D", 0.25f), ("F7C948", 0), ("8FC46A", 0.45f), ("3BA7A0", 0.1f), ("8CCBE8", 0.35f),
            ("4A8FD6", 0.05f), ("9A6AD6", 0.5f), ("F08FA8", 0.15f), ("E2574C", 0.4f),
        ];

        // moved up by its own height, even the lowest stream is above the screen
        const float streamHeight = PaintStreamTop - PaintStreamBottom;
        var cover = AddFullScreenObject(layer, "paint");
        List<CurtainTransition.MovingPart> parts = [];
        for (var index = 0; index < streams.Length; index++)
        {
            var (colour, extraHeight) = streams[index];
            var stream = AddPaintStream(cover, Colour.FromHex(colour), left: (float)index / streams.Length, right: (index + 1f) / streams.Length);
            parts.Add(new(stream, hiddenOffset: new(0, streamHeight + extraHeight)));
        }

        // a sign with a brush comes down together with the lowest stream
        var brush = cover.AddChild("brush");
        brush.AddChild("plate").PinAt(Anchor.Centre, size: new(210)).AddBackground(sheetStyle with { CornerRadius = FullyRound });
        brush.AddIcon("paint").PinAt(Anchor.Centre, size: new(130));
        parts.Add(new(brush, hiddenOffset: new(0, streamHeight)));
        return AddCurtainTransition(cover, CurtainSeconds, [.. parts]);
    }

    /// <summary>Adds a stream of paint with a round lower end, which is below the screen when the paint covers it.</summary>
    /// <param name="left">The left edge, as a fraction of the screen's width.</param>
    /// <param name="right">The right edge, as a fraction of the screen's width.</param>
    static SceneObject AddPaintStream(SceneObject cover, Colour colour, float left, float right)
    {
        // without this overlap, a thin line could be visible between two streams
        const float overlap = 0.004f;
        var stream = cover.AddChild("stream");
        var paint = stream.AddChild("paint");
        paint.Rect!.FillParent();
        paint.Rect.AnchorMin = new(left - overlap, PaintStreamBottom);
        paint.Rect.AnchorMax = new(right + overlap, PaintStreamTop);
        paint.Add<CachedUiLayer>();
        paint.Add<BoxGraphic>(shape => shape.Style = new() { FillColour = colour, CornerRadius = FullyRound });

        // the light on the wet paint
        var shine = paint.AddChild("shine");
        shine.Rect!.FillParent();
        shine.Rect.AnchorMin = new(0.16f, 0.08f);
        shine.Rect.AnchorMax = new(0.26f, 0.94f);
        shine.Add<BoxGraphic>(static shape => shape.Style = new() { FillColour = Colour.White.WithAlpha(0.28f), CornerRadius = FullyRound });
        return stream;
    }

    /// <summary>Creates two groups of clouds that meet in the middle of the screen.</summary>
    static CurtainTransition AddCloudOverlay(SceneObject layer)
    {
        var cover = AddFullScreenObject(layer, "clouds");
        var leftClouds = AddClouds(cover, "left", direction: -1);
        var rightClouds = AddClouds(cover, "right", direction: 1);

        // 1 is the width of the screen. Each group covers one half, and a little more
        var leftOfScreen = new Vector2(-0.75f, 0);
        var rightOfScreen = new Vector2(0.75f, 0);
        return AddCurtainTransition(cover, CurtainSeconds,
            [new(leftClouds, hiddenOffset: leftOfScreen), new(rightClouds, hiddenOffset: rightOfScreen)]);
    }

    /// <summary>Covers half of the screen with rows of clouds. All positions are fractions of the screen's size.</summary>
    /// <param name="direction">-1 for the left half, 1 for the right half.</param>
    static SceneObject AddClouds(SceneObject cover, string name, int direction)
    {
        const int CloudsInRow = 5;
        const float TopRow = 1.04f, Bottom = -0.1f, RowDistance = 0.17f, ColumnDistance = 0.12f;

        var clouds = cover.AddChild(name);
        clouds.Add<CachedUiLayer>();
        AddCloudBackground(clouds, isLeft: direction < 0);

        // a fixed seed for each half gives the clouds the same places each time
        var random = new Random(Seed: direction + 5);

        // begins with the highest row, so that lower clouds are drawn in front of higher ones
        for (var y = TopRow; y > Bottom; y -= RowDistance)
        {
            // in a tall window, the rows are far apart, so more clouds near the middle of the screen fill the gap below this row
            AddCloudAt(distanceFromCentre: 0.04f, y - RowDistance / 3);
            AddCloudAt(distanceFromCentre: 0.04f, y - RowDistance * 2 / 3);

            // some rows reach over the middle of the screen, so that no straight line is visible where the two halves meet
            var rowStart = 0.03f - random.NextSingle() * 0.09f;
            for (var column = 0; column < CloudsInRow; column++)
                AddCloudAt(distanceFromCentre: rowStart + column * ColumnDistance, y);
        }

        return clouds;

        void AddCloudAt(float distanceFromCentre, float y) => AddCloud(clouds, position: new(0.5f + direction * distanceFromCentre, y), random);
    }

    /// <summary>Fills the gaps between the clouds of one half. Ends before the middle of the screen, so that the clouds hide its straight edge.</summary>
    static void AddCloudBackground(SceneObject clouds, bool isLeft)
    {
        var (leftEdge, rightEdge) = isLeft ? (0f, 0.44f) : (0.56f, 1f);
        var background = clouds.AddChild("rest");
        background.Rect!.FillParent();
        background.Rect.AnchorMin = new(leftEdge, 0);
        background.Rect.AnchorMax = new(rightEdge, 1);
        background.Add<BoxGraphic>(static shape => shape.Style = Theme.CloudBackground);
    }

    /// <summary>Adds a cloud of random size near the given position.</summary>
    static void AddCloud(SceneObject clouds, Vector2 position, Random random)
    {
        var size = 270 + random.Next(110);
        var offset = new Vector2(random.Next(-30, 30), random.Next(-24, 24));
        var cloud = clouds.AddChild("puff").PinAt(position, size: new(size), offset: offset);
        cloud.Rect!.Pivot = new(0.5f);
        cloud.Add<BoxGraphic>(static shape => shape.Style = Theme.Cloud);
    }

    /// <summary>Adds the transition that moves the parts of an overlay over the screen and away again. They are hidden at first.</summary>
    static CurtainTransition AddCurtainTransition(SceneObject cover, float seconds, CurtainTransition.MovingPart[] parts)
    {
        var transition = cover.Add<CurtainTransition>(curtain =>
        {
            curtain.movementTime = seconds;
            curtain.parts = parts;
        });
        transition.SetState(doEnable: false);
        return transition;
    }
}

/// <summary>Rotates a spinner.</summary>
sealed class SpinnerAnimation : Component
{
    const float TurnsPerSecond = 0.8f;

    protected override void OnStep() => Object.LocalEulerAngles = new(0, 0, (float)(-360 * TurnsPerSecond * World.Time.RealSeconds % 360));
}
