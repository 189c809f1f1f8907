namespace Tests.Game.Core.Ui;

/// <summary>Tests components that adapt parts of the interface to the screen, or change their look.</summary>
public sealed class EffectTests : UiTest
{
    [Fact]
    public void Panel_respects_the_safe_area_and_its_background_can_ignore_it()
    {
        World.Ui.SafeArea = new Box2(new(60, 40), new(1200, 720));
        var panel = AddBox(Screen, "panel", new(100));
        panel.Add<SafeArea>();

        // the background extends to all edges of the screen except the right one
        var ground = AddBox(panel, "ground", new(100));
        ground.Rect!.FillParent();
        ground.Add<IgnoreSafeAreaComponent>(static component => component.axesIgnored = new(Right: false));
        StepWorld();
        Assert.Equal(new Box2(new(60, 0), new(1200, 720)), panel.Rect!.WorldBounds);
        Assert.Equal(new Box2(Vector2.Zero, new(1200, 720)), ground.Rect.WorldBounds);

        // the safe area must still apply after a change, because the game measures it only once
        World.Ui.SafeArea = null;
        Assert.Equal(60, AddBox(Screen, "second", new(100)).Add<SafeArea>().Rect.WorldBounds.Min.X);
    }

    [Theory]
    [InlineData(1280, 720, 1.2f, 10)]
    [InlineData(1200, 900, 1.1f, 99)]
    [InlineData(1680, 720, 1, 0)]
    [InlineData(1200, 750, 1.2f, 10)]
    public void Canvas_and_element_sizes_adapt_to_narrow_screens(int width, int height, float expectedFactor, float expectedExtraWidth)
    {
        // the canvas is 1.1 times as high as usual below an aspect ratio of 1.5, and 1.2 times as high below a ratio of 2
        World.Ui.ScreenSizeInPixels = new(width, height);
        var canvas = Canvas.Create("other");
        canvas.Object.Add<AutoResolutionResizer>(resizer =>
        {
            resizer.canvasScaler = canvas;
            resizer.aspectRatios = [new() { minAspectRatio = 1.5f, multiplyHeight = 1.1f }, new() { minAspectRatio = 2, multiplyHeight = 1.2f }];
        });
        Assert.Equal(720 * expectedFactor, canvas.SizeInUnits.Y, 0.01f);

        // the element becomes 10 units wider on narrow screens, and 99 units wider on very narrow ones
        var element = AddBox(Screen, "element", new(100));
        element.Add<ElementResolutionFitter>(fitter =>
        {
            fitter.element = element.Rect!;
            fitter.width = 10;
            fitter.minWidth = 99;
        });
        Assert.Equal(100 + expectedExtraWidth, element.Rect!.Width);
    }

    [Fact]
    public void A_greyed_group_gets_its_colours_back()
    {
        var card = AddBox(Screen, "card", new(100));
        var picture = AddBox(card, "picture", new(50)).Get<BoxGraphic>()!;
        picture.Tint = new(1, 0.5f, 0, 0.8f);

        // greying it out a second time must change nothing
        var group = card.Add<MaskableGraphicGroup>();
        group.SetActiveGraphic(false);
        group.SetActiveGraphic(false);
        Assert.Equal(new Colour(0.5f, 0.25f, 0, 0.8f), picture.Tint);

        group.SetActiveGraphic(true);
        Assert.Equal(new Colour(1, 0.5f, 0, 0.8f), picture.Tint);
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

    /// <summary>The vignette is completely visible at every intensity above 0. Only its width grows with the intensity, from 50 to 150.</summary>
    [Theory]
    [InlineData(0, 0, 50)]
    [InlineData(0.5f, 1, 100)]
    [InlineData(2, 1, 150)] // 1 is the highest intensity
    public void Vignette_width_and_opacity_follow_its_intensity(float intensity, float expectedAlpha, float expectedWidth)
    {
        // the width is 100, multiplied by a factor between 0.5 and 1.5
        var edge = AddBox(Screen, "edge", new(100));
        var vignette = edge.Add<Vignette>(component =>
        {
            component.canvasGroup = edge.Add<CanvasGroup>();
            component.sizeControl = edge.Rect!;
            component.secondsToUpdate = 0.2f;
            component.minIntensityMutiplier = 0.5f;
            component.maxIntensityMutiplier = 1.5f;
        });

        // a new intensity must replace one that has not been reached yet
        vignette.SetIntensity(1);
        StepWorld(5);
        vignette.SetIntensity(intensity);
        StepWorld(15);
        Assert.Equal(expectedAlpha, vignette.canvasGroup.Alpha);
        Assert.Equal(expectedWidth, MathF.Round(edge.Rect!.Width, 2));
    }

    [Fact]
    public void Objects_are_destroyed_or_hidden_when_their_animation_ends()
    {
        // both animations take 0.2 seconds, or 12 steps
        var destroyedObject = AddBox(Screen, "gone", new(10));
        var hiddenObject = AddBox(Screen, "hidden", new(10));
        destroyedObject.Add<EndAnimationDestroy>(component => component.animation = destroyedObject.Add<Animator>().AddState(new("play", 0.2f)));
        hiddenObject.Add<EndAnimationHide>(component => component.animation = hiddenObject.Add<Animator>().AddState(new("play", 0.2f)));
        StepWorld(8);
        Assert.False(destroyedObject.IsDestroyed);
        Assert.True(hiddenObject.IsActiveSelf);
        StepWorld(8);
        Assert.True(destroyedObject.IsDestroyed);
        Assert.False(hiddenObject.IsActiveSelf);

        // the animation must be played again when its object is activated again
        hiddenObject.SetActive(true);
        StepWorld(8);
        Assert.True(hiddenObject.IsActiveSelf);
    }

    [Fact]
    public void Floating_question_answers_no_automatically_after_a_few_seconds()
    {
        // the question belongs to an object in the lower left corner of the screen
        var responses = new List<string>();
        var corner = AddBox(Screen, "corner", new(10));
        corner.Rect!.PlaceAtAnchor(Vector2.Zero, new(10));
        var floating = Screen.Add<FloatingChangePosition>(mover =>
        {
            mover.popupChoice = Screen.AddChoicePopup();
            mover.canListenToEvents = true;
            mover.autoDisappearAfterSeconds = true;
        });
        var box = floating.popupChoice;
        EventManager.Instance.DispatchEvent(new TriggerFloatingView("Sell it?", "For 40", "Yes", "No",
            yesAction: () => responses.Add("yes"), noAction: () => responses.Add("no"), corner));
        StepWorld(30);

        // the popup must stay inside the screen; 0.01 allows for rounding errors
        var bounds = box.Rect.WorldBounds;
        Assert.True(bounds.Min.X >= -0.01f && bounds.Min.Y >= -0.01f, $"{bounds}");
        Assert.True(GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState);

        // the popup presses its "no" button after 3 seconds, even if the player has pressed "yes" before
        Tap("yes");
        StepWorld(160);
        Assert.Equal(["yes", "no"], responses);
        Assert.True(floating.isOpen);

        // asks another question while one is open; neither answer to the first one may follow
        EventManager.Instance.DispatchEvent(
            new TriggerFloatingView("Sell that?", "For 50", "Yes", "No", yesAction: () => responses.Add("that"), noAction: null, corner));
        Tap("yes");
        Assert.Equal(["yes", "no", "that"], responses);

        // a tip has no buttons
        EventManager.Instance.DispatchEvent(new TriggerFloatingView("A tip", corner));
        Assert.False(box.btYes.Object.IsActiveSelf);
        Assert.False(box.btNo.Object.IsActiveSelf);

        // it disappears by itself
        StepWorld(200);
        Assert.False(floating.isOpen);
        Assert.False(box.Object.IsActiveSelf);
    }

    [Fact]
    public void Nonce_has_the_requested_length_and_the_correct_SHA256_hash()
    {
        // the nonce may contain all letters except W
        Assert.Matches("^[0-9A-VX-Za-z._-]{32}$", GenerateRandomString.Generate(32));
        Assert.Throws<ArgumentException>(static () => GenerateRandomString.Generate(0));

        const string hashOfAbc = "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad";
        Assert.Equal(hashOfAbc, GenerateRandomString.GenerateSHA256NonceFromRawNonce("abc"));
    }

    [Theory]
    [InlineData(100)]
    [InlineData(160)]
    public void Scrolling_tiled_image_covers_its_area_at_every_width(float width)
    {
        var ground = AddBox(Screen, "ground", new(100));
        var pattern = ground.AddChild("pattern").FillParent()
            .Add<Image>(static image => image.Style = PictureStyle.Stretch with { VisiblePart = new(Vector2.Zero, new(2, 1)) });
        var tiles = new TiledImageScroller(pattern);
        ground.Rect!.SizeDelta = new(width, 100);
        tiles.ScrollTo(new(3.25f, 0));

        // the area shows two tiles; the pattern is one tile larger, and must lie a quarter of a tile to the left
        var tileSize = new Vector2(width / 2, 100);
        var offset = new Vector2(-tileSize.X / 4, 0);
        var area = ground.Rect.WorldBounds;
        Assert.Equal(new Box2(area.Min + offset, area.Max + tileSize + offset), pattern.Rect.WorldBounds);
    }
}
