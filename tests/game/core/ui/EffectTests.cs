namespace Tests.Game.Core.Ui;

/// <summary>Tests components that adapt parts of the interface to the screen, or change their look.</summary>
public sealed class EffectTests : UiTest
{
    [Fact]
    public void Panel_respects_the_safe_area_and_its_background_can_ignore_it()
    {
        // the safe area doesn't reach the left, right and lower edge of the screen
        const float SafeLeft = 60, SafeRight = 1200, SafeBottom = 40, ScreenHeight = 720;
        World.Ui.SafeArea = new Box2(new(SafeLeft, SafeBottom), new(SafeRight, ScreenHeight));
        var panel = AddBox(Screen, "panel", new(100));
        panel.Add<SafeArea>();

        // the background fills the panel, and extends to all edges of the screen except the right one
        var background = AddBox(panel, "ground", new(100));
        background.Rect!.FillParent();
        background.Add<IgnoreSafeAreaComponent>(static component => component.axesIgnored = new(Right: false));
        StepWorld();

        // panels only avoid the notches of a screen, which are at its left and right, so this one must still reach the lower edge
        Assert.Equal(new Box2(new(SafeLeft, 0), new(SafeRight, ScreenHeight)), panel.Rect!.WorldBounds);
        Assert.Equal(new Box2(Vector2.Zero, new(SafeRight, ScreenHeight)), background.Rect.WorldBounds);

        // the game measures the safe area only once, so a later panel must still keep away from the same area
        World.Ui.SafeArea = null;
        var laterPanel = AddBox(Screen, "second", new(100)).Add<SafeArea>();
        Assert.Equal(SafeLeft, laterPanel.Rect.WorldBounds.Min.X);
    }

    /// <summary>On a narrow or very narrow screen, a canvas becomes higher by this factor.</summary>
    const float NarrowFactor = 1.2f, VeryNarrowFactor = 1.1f;

    /// <summary>On a narrow or very narrow screen, an element becomes wider by so many units.</summary>
    const float NarrowExtraWidth = 10, VeryNarrowExtraWidth = 99;

    [Theory]
    [InlineData(1680, 720, 1, 0)] // a wide screen, on which both keep their sizes
    [InlineData(1280, 720, NarrowFactor, NarrowExtraWidth)]
    [InlineData(1200, 750, NarrowFactor, NarrowExtraWidth)]
    [InlineData(1200, 900, VeryNarrowFactor, VeryNarrowExtraWidth)]
    public void Canvas_and_element_sizes_adapt_to_narrow_screens(int width, int height, float expectedFactor, float expectedExtraWidth)
    {
        World.Ui.ScreenSizeInPixels = new(width, height);
        var canvas = CreateCanvasForNarrowScreens();
        Assert.Equal(720 * expectedFactor, canvas.SizeInUnits.Y, 0.01f);

        var element = AddElementForNarrowScreens(normalWidth: 100);
        Assert.Equal(100 + expectedExtraWidth, element.Rect!.Width);
    }

    static Canvas CreateCanvasForNarrowScreens()
    {
        var canvas = Canvas.Create("other");
        canvas.Object.Add<AutoResolutionResizer>(resizer =>
        {
            resizer.canvasScaler = canvas;
            resizer.aspectRatios = [CreateFactor(maxAspectRatio: 1.5f, VeryNarrowFactor), CreateFactor(maxAspectRatio: 2, NarrowFactor)];
        });
        return canvas;

        // the factor is for screens whose width, divided by their height, is at most this ratio
        static AutoResolutionResizer.AspectRatioMultiplier CreateFactor(float maxAspectRatio, float heightFactor) =>
            new() { minAspectRatio = maxAspectRatio, multiplyHeight = heightFactor };
    }

    SceneObject AddElementForNarrowScreens(float normalWidth)
    {
        var element = AddBox(Screen, "element", new(normalWidth));
        element.Add<ElementResolutionFitter>(fitter =>
        {
            fitter.element = element.Rect!;
            fitter.width = NarrowExtraWidth;
            fitter.minWidth = VeryNarrowExtraWidth;
        });
        return element;
    }

    [Fact]
    public void A_greyed_group_gets_its_colours_back()
    {
        var card = AddBox(Screen, "card", new(100));
        var picture = AddBox(card, "picture", new(50)).Get<BoxGraphic>()!;
        var originalColour = new Colour(1, 0.5f, 0, 0.8f);
        var greyedColour = new Colour(0.5f, 0.25f, 0, 0.8f); // half as bright, with the same opacity
        picture.Tint = originalColour;

        // greys out the card with its picture; a second time must not make it darker
        var group = card.Add<MaskableGraphicGroup>();
        group.SetActiveGraphic(false);
        group.SetActiveGraphic(false);
        Assert.Equal(greyedColour, picture.Tint);

        // the picture must get its own colour back
        group.SetActiveGraphic(true);
        Assert.Equal(originalColour, picture.Tint);
    }

    [Fact]
    public void Pressed_picture_button_darkens_all_its_parts_and_restores_their_colours()
    {
        var heartColour = new Colour(1, 0.4f, 0.6f);
        Screen.AddPictureButton(new(100), card => AddBox(card, "heart", new(40)).Get<BoxGraphic>()!.Tint = heartColour, name: "card");
        var heart = World.Scenes.FindObject("heart")!.Get<BoxGraphic>()!;
        StepWorld();

        // while the card is pressed, the heart on it must become darker, too
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, GetCentreOf("card")));
        StepWorld(10);
        Assert.Equal(heartColour * Theme.GetPictureButtonTint(ControlState.Pressed), heart.Tint);

        // the card is released, and the pointer leaves it
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, GetCentreOf("card")));
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, Vector2.Zero));
        StepWorld(10);
        Assert.Equal(heartColour, heart.Tint);
    }

    /// <summary>The vignette's width at the lowest and at the highest intensity, as a fraction of its usual width.</summary>
    const float LowestWidthFactor = 0.5f, HighestWidthFactor = 1.5f;

    [Theory]
    [InlineData(0, 0, LowestWidthFactor)]
    [InlineData(0.5f, 1, 1)]
    [InlineData(2, 1, HighestWidthFactor)] // the highest intensity is 1, so 2 has the same effect
    public void Vignette_width_and_opacity_follow_its_intensity(float intensity, float expectedAlpha, float expectedWidthFactor)
    {
        const float UsualWidth = 100;
        var edge = AddBox(Screen, "edge", new(UsualWidth));
        var vignette = edge.Add<Vignette>(component =>
        {
            component.canvasGroup = edge.Add<CanvasGroup>();
            component.sizeControl = edge.Rect!;
            component.secondsToUpdate = 0.2f;
            component.minIntensityMutiplier = LowestWidthFactor;
            component.maxIntensityMutiplier = HighestWidthFactor;
        });

        // the tested intensity must replace another one, although the change to that one isn't complete yet
        vignette.SetIntensity(1);
        StepWorld(5);
        vignette.SetIntensity(intensity);
        StepWorld(15);
        Assert.Equal(expectedAlpha, vignette.canvasGroup.Alpha);
        Assert.Equal(UsualWidth * expectedWidthFactor, MathF.Round(edge.Rect!.Width, 2));
    }

    [Fact]
    public void Objects_are_destroyed_or_hidden_when_their_animation_ends()
    {
        // both objects have an animation of 0.2 seconds, or 12 steps
        var destroyedObject = AddBox(Screen, "gone", new(10));
        var hiddenObject = AddBox(Screen, "hidden", new(10));
        destroyedObject.Add<EndAnimationDestroy>(component => component.animation = AddAnimation(destroyedObject));
        hiddenObject.Add<EndAnimationHide>(component => component.animation = AddAnimation(hiddenObject));

        // after 8 steps, both animations are still playing
        StepWorld(8);
        Assert.False(destroyedObject.IsDestroyed);
        Assert.True(hiddenObject.IsActiveSelf);

        // after 16 steps, they have ended
        StepWorld(8);
        Assert.True(destroyedObject.IsDestroyed);
        Assert.False(hiddenObject.IsActiveSelf);

        // when the hidden object is shown again, its animation must play from the beginning
        hiddenObject.SetActive(true);
        StepWorld(8);
        Assert.True(hiddenObject.IsActiveSelf);

        static Animator AddAnimation(SceneObject target) => target.Add<Animator>().AddState(new("play", 0.2f));
    }

    [Fact]
    public void Floating_question_answers_no_automatically_after_a_few_seconds()
    {
        var corner = AddBox(Screen, "corner", new(10));
        corner.Rect!.PlaceAtAnchor(Vector2.Zero, new(10));
        var floating = AddFloatingPopup();
        var responses = new List<string>();

        // the question belongs to an object in the lower left corner of the screen, but the popup must not reach beyond the edges
        Show(new("Sell it?", "For 40", "Yes", "No", yesAction: () => responses.Add("yes"), noAction: () => responses.Add("no"), corner));
        StepWorld(30);
        const float roundingError = 0.01f;
        var bounds = floating.popupChoice.Rect.WorldBounds;
        Assert.True(bounds.Min.X >= -roundingError && bounds.Min.Y >= -roundingError, $"{bounds}");

        // taps on the city must be delayed, because the popup has just opened
        Assert.True(GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState);

        // the buttons only call their actions, which don't close the popup here; so it must still press "no" when 3 seconds are over
        Tap("yes");
        StepWorld(160);
        Assert.Equal(["yes", "no"], responses);
        Assert.True(floating.isOpen);

        // another question replaces the open one, to which no answer may follow any more
        Show(new("Sell that?", "For 50", "Yes", "No", yesAction: () => responses.Add("that"), noAction: null, corner));
        Tap("yes");
        Assert.Equal(["yes", "no", "that"], responses);

        AssertTipHasNoButtonsAndDisappears(floating, corner);
    }

    /// <summary>Adds a popup that opens above an object when an event asks for it.</summary>
    FloatingChangePosition AddFloatingPopup() => Screen.Add<FloatingChangePosition>(floating =>
    {
        floating.popupChoice = Screen.AddChoicePopup();
        floating.canListenToEvents = true;
        floating.autoDisappearAfterSeconds = true;
    });

    static void Show(TriggerFloatingView view) => EventManager.Instance.DispatchEvent(view);

    void AssertTipHasNoButtonsAndDisappears(FloatingChangePosition floating, SceneObject target)
    {
        Show(new("A tip", target));
        var popup = floating.popupChoice;
        Assert.False(popup.btYes.Object.IsActiveSelf);
        Assert.False(popup.btNo.Object.IsActiveSelf);

        StepWorld(200);
        Assert.False(floating.isOpen);
        Assert.False(popup.Object.IsActiveSelf);
    }

    [Fact]
    public void Nonce_has_the_requested_length_and_the_correct_SHA256_hash()
    {
        // a nonce is a random text, which never contains the capital letter W
        Assert.Matches("^[0-9A-VX-Za-z._-]{32}$", GenerateRandomString.Generate(32));
        Assert.Throws<ArgumentException>(static () => GenerateRandomString.Generate(0));

        // the hash that the SHA-256 algorithm defines for this text
        const string hashOfAbc = "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad";
        Assert.Equal(hashOfAbc, GenerateRandomString.GenerateSHA256NonceFromRawNonce("abc"));
    }

    [Theory]
    [InlineData(100)]
    [InlineData(160)]
    public void Scrolling_tiled_image_covers_its_area_at_every_width(float width)
    {
        // the area shows two tiles beside each other
        var area = AddBox(Screen, "ground", new(100));
        var twoTiles = new Box2(Vector2.Zero, new(2, 1));
        var pattern = area.AddChild("pattern").FillParent()
            .Add<Image>(image => image.Style = PictureStyle.Stretch with { VisiblePart = twoTiles });
        var scroller = new TiledImageScroller(pattern);
        area.Rect!.SizeDelta = new(width, 100);

        // all tiles look the same, so instead of 3.25 tiles, the pattern must move only a quarter of a tile to the left
        scroller.ScrollTo(new(3.25f, 0));
        var tileSize = new Vector2(width / 2, 100);
        var lowerLeftCorner = area.Rect.WorldBounds.Min - new Vector2(tileSize.X / 4, 0);
        Assert.Equal(lowerLeftCorner, pattern.Rect.WorldBounds.Min);

        // the pattern must have one more tile in each direction than the area shows, so that it still covers the area
        Assert.Equal(tileSize * new Vector2(3, 2), pattern.Rect.WorldBounds.Size);
    }
}
