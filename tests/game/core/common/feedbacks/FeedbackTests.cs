namespace Tests.Game.Core.Common.Feedbacks;

public sealed class FeedbackTests : UiTest
{
    /// <summary>The sounds that a feedback has started or stopped, each with the word "start" or "stop".</summary>
    readonly List<(PlayAudioData Sound, string Command)> soundCommands = [];

    public FeedbackTests() =>
        EventManager.Instance.AddListener<TriggerAudio>(sound => soundCommands.Add((sound.data, sound.mustStop ? "stop" : "start")));

    FeedbacksSystem AddFeedbacks(params BaseFeedback[] feedbacks) => Screen.Add<FeedbacksSystem>(system => system.feedbacks = [.. feedbacks]);

    /// <summary>Draws the interface, and returns a pixel at half the height of the screen.</summary>
    /// <param name="distanceFromMiddle">How many pixels it lies to the right of the middle.</param>
    (byte R, byte G, byte B, byte A) DrawPixel(int distanceFromMiddle = 0) => DrawInterface()[640 + distanceFromMiddle, 360];

    [Fact]
    public void FeedbacksSystem_plays_only_active_feedbacks_and_finds_feedbacks_by_name()
    {
        var voice = new VariableAudioFeedback { feedbackName = "hello" };
        var activeSound = new AudioFeedback { feedbackName = "hello", mustStop = true };
        var unnamedSound = new AudioFeedback { isActive = false };
        var feedbacks = AddFeedbacks(voice, activeSound, unnamedSound);

        // the voice is switched off only now; the active sound alone must be played, and it must be stopped only once
        voice.isActive = false;
        feedbacks.PlayFeedbacks();
        feedbacks.StopFeedbacks();
        feedbacks.StopFeedbacks();
        Assert.All(soundCommands, command => Assert.Equal(activeSound.data, command.Sound));
        Assert.Equal(["start", "stop"], soundCommands.Select(static command => command.Command));

        // the first feedback with this name must be found, or the first one that also has this type
        Assert.Same(voice, feedbacks.GetFeedback("hello"));
        Assert.Same(activeSound, feedbacks.GetFeedback<AudioFeedback>("hello"));
        Assert.False(feedbacks.TryGetFeedback<ColorFeedback>("hello", out _));
        Assert.False(feedbacks.Contains("Hello"));

        // a feedback without a name has that of its class
        Assert.Same(unnamedSound, feedbacks.GetFeedback("AudioFeedback"));
    }

    [Fact]
    public void Colour_and_scale_feedbacks_restore_the_original_values_when_played_twice()
    {
        var image = AddBox(Screen, "image", new(10)).Get<BoxGraphic>()!;
        var sun = Screen.Add<SunLight>();
        var originalTint = image.Tint;
        var originalColour = sun.Colour;
        var originalIntensity = sun.Intensity;
        var feedbacks = AddFeedbacks(
            new ColorFeedback { targetColor = new(1, 0, 0), targetIntensity = 3, targetImages = [image], targetLights = [sun] },
            new ScaleAnimationFeedback { targetTransform = image.Object, timeAnimation = 0.2f });

        // the feedbacks are played a second time before the first time has ended
        feedbacks.PlayFeedbacks();
        StepWorld(10);
        feedbacks.PlayFeedbacks();
        Assert.Equal(new Colour(1, 0, 0), image.Tint);
        Assert.Equal(3f, sun.Intensity);
        Assert.InRange(image.Object.LocalScale.X, 1.1f, 1.3f);

        // everything must have its original values again, not those of the first time
        feedbacks.StopFeedbacks();
        Assert.Equal(originalTint, image.Tint);
        Assert.Equal(originalColour, sun.Colour);
        Assert.Equal(originalIntensity, sun.Intensity);
        Assert.Equal(Vector3.One, image.Object.LocalScale);

        AssertSizeIsRestoredWithoutStop(feedbacks, image.Object);
    }

    /// <summary>Checks that an element has its original size after a complete animation, and after one that is interrupted.</summary>
    void AssertSizeIsRestoredWithoutStop(FeedbacksSystem feedbacks, SceneObject element)
    {
        feedbacks.PlayFeedbacks();
        StepWorld(30);
        Assert.Equal(1, element.LocalScale.X, 0.01f);

        feedbacks.PlayFeedbacks();
        StepWorld(5);
        feedbacks.Enabled = false;
        StepWorld(30);
        Assert.Equal(1, element.LocalScale.X);
    }

    [Fact]
    public void Feedback_replays_the_whole_entry_animation_of_a_visible_element()
    {
        // the feedback waits for 0.1 to 0.2 seconds, and then enlarges the element from 0 to its full size
        var element = AddBox(Screen, "element", new(10));
        var feedback = new TweenTransitionFeedback
        {
            tweenTransition = element.Add<ScaleTransition>(),
            randomDelay = true,
            minTimeDelay = 0.1f,
            maxTimeDelay = 0.2f,
        };
        AddFeedbacks(feedback).PlayFeedbacks();

        // before the 0.1 seconds are over, the visible element must already be hidden
        StepWorld(5);
        Assert.Equal(Vector3.Zero, element.LocalScale);

        // half a second later, it must have its full size again
        StepWorld(30);
        Assert.Equal(Vector3.One, element.LocalScale);
    }

    static readonly PooledTemplate<TextualFeedbackFX> textTemplate = new("words", static parent =>
    {
        var text = parent.AddEmptyText();
        text.Rect.SizeDelta = new(200, 30);
        return text.Object.Add<TextualFeedbackFX>(floatingText =>
        {
            floatingText.text = text;
            floatingText.typewriter = text.Object.Add<TypewriterTextUI>(typewriter => typewriter.targetText = text);
            floatingText.feedbackDuration = 0.5f;
        });
    });

    [Fact]
    public void Floating_text_rises_disappears_and_is_reused()
    {
        // the text must rise by 80 units in half a second
        var text = textTemplate.Take(Screen);
        text.InitializeAndPlay("+40", origin: new(100, 100, 0), Colour.White);
        StepWorld(31);
        Assert.Equal(100f + 80, text.Object.Position.Y);
        Assert.True(text.Object.IsActiveSelf);

        // then it must fade with all its letters, and be taken again when the next text is needed
        StepWorld(8);
        Assert.InRange(text.text.Tint.A, 0.01f, 0.99f);
        Assert.True(text.text.VisibleLetterCount >= text.text.LetterCount);
        StepWorld(12);
        Assert.False(text.Object.IsActiveSelf);
        Assert.Same(text, textTemplate.Take(Screen));

        AssertEventRemovesText(text);
        AssertSentenceStaysLonger(text);
    }

    /// <summary>Checks that an event removes a rising text immediately, and that the text can be used again afterwards.</summary>
    void AssertEventRemovesText(TextualFeedbackFX text)
    {
        text.InitializeAndPlay("+50", origin: Vector3.Zero, Colour.White);
        EventManager.Instance.DispatchEvent(new TriggerDestroyParticleTextualFeedbacks());
        Assert.False(text.Object.IsActiveSelf);

        // the text is taken again at once; when its first movement would have ended, it must not return to the pool a second time
        Assert.Same(text, textTemplate.Take(Screen));
        StepWorld(60);
        Assert.True(text.Object.IsActiveSelf);
        Assert.NotSame(text, textTemplate.Take(Screen));
    }

    /// <summary>Checks that a whole sentence is still completely visible when a short text would have disappeared.</summary>
    void AssertSentenceStaysLonger(TextualFeedbackFX floatingText)
    {
        floatingText.InitializeAndPlay("Only one of each kind", origin: Vector3.Zero, Colour.White);
        StepWorld(80);
        Assert.True(floatingText.text.VisibleLetterCount >= floatingText.text.LetterCount);
        Assert.Equal(1f, floatingText.text.Tint.A);
    }

    const float BurstDelaySeconds = 0.1f;

    /// <param name="isStoppedEarly">True if the burst is stopped before any icon has arrived.</param>
    [Theory]
    [InlineData(2, 2, false)]
    [InlineData(10, 6, false)] // there are only six icons
    [InlineData(10, 6, true)]
    public void Icon_burst_calls_its_callback_once_on_first_arrival_or_early_end(int requestedIcons, int expectedIcons, bool isStoppedEarly)
    {
        var burst = AddBurstWithSixIcons();
        List<int> callbackSteps = [];
        burst.Initialize(sprite: null, target: new(1000, 700, 0), BurstDelaySeconds, requestedIcons, RecordCallback);

        // a complete burst needs less than 300 steps
        var steps = isStoppedEarly ? 20 : 300;
        Assert.Equal(expectedIcons, StepAndCountVisibleIcons(burst, steps));
        Screen.SetActive(false); // this stops the burst
        var callbackStep = Assert.Single(callbackSteps);
        if (!isStoppedEarly)
            AssertFirstIconArrives(callbackStep);

        // a burst on the inactive object must call back immediately, and not a second time when the object is destroyed
        burst.Initialize(sprite: null, target: Vector3.Zero, initialDelay: 0, requestedIcons, RecordCallback);
        burst.Object.Destroy();
        Assert.Equal(2, callbackSteps.Count);

        void RecordCallback() => callbackSteps.Add(World.Time.StepCount);
    }

    ParticlesBurstAndFollow AddBurstWithSixIcons() => Screen.AddChild("burst").Add<ParticlesBurstAndFollow>(static particles =>
        particles.icons = [.. Enumerable.Range(0, 6).Select(_ => particles.Object.AddEmptyPicture(20))]);

    /// <summary>Checks that the first icon can arrive in this step. After the delay, it needs 1.4 to 1.6 seconds, and up to two steps more.</summary>
    static void AssertFirstIconArrives(int step)
    {
        var earliestStep = (int)((BurstDelaySeconds + 1.4) * GameTime.StepsPerSecond);
        var latestStep = (int)((BurstDelaySeconds + 1.6) * GameTime.StepsPerSecond) + 2;
        Assert.InRange(step, earliestStep, latestStep);
    }

    /// <summary>Plays a burst for a number of steps, and returns how many of its icons are visible at the same time at most.</summary>
    int StepAndCountVisibleIcons(ParticlesBurstAndFollow burst, int steps)
    {
        var mostVisibleIcons = 0;
        for (var step = 0; step < steps; step++)
        {
            StepWorld();
            var visibleIcons = burst.icons.Count(static icon => icon.Object.IsActiveSelf);
            mostVisibleIcons = Math.Max(mostVisibleIcons, visibleIcons);
        }

        return mostVisibleIcons;
    }

    [Fact]
    public void Element_and_its_children_keep_their_colours_after_fading_out_and_in()
    {
        // in the middle of a red card is a smaller, half transparent green square
        var card = AddBox(Screen, "card", new(40), new(1, 0, 0));
        var square = AddBox(card, "square", new(20), new(0, 1, 0, 0.5f));

        // a fade without a duration must hide the card at once
        card.CrossFadeAlpha(0, duration: 0, ignoreTimeScale: false);
        Assert.Equal(0, DrawRedBesideSquare());

        // fades in while the game is paused; after half of the time, the card must be about half visible
        World.Time.TimeScale = 0;
        card.CrossFadeAlpha(1, duration: 0.2f, ignoreTimeScale: true);
        StepWorld(6);
        Assert.InRange(DrawRedBesideSquare(), 100, 160);

        // at the end, the card must be completely visible, and the square half transparent again
        StepWorld(8);
        Assert.Equal(255, DrawRedBesideSquare());
        Assert.Equal(0.5f, square.Get<BoxGraphic>()!.Style.FillColour.A);

        // returns how red the card is at a point that the square doesn't cover
        int DrawRedBesideSquare() => DrawPixel(distanceFromMiddle: 15).R;
    }

    [Fact]
    public void Undoing_a_material_override_restores_the_colours_and_the_shine_effect()
    {
        var card = AddRedCardWithLightInMiddle();
        Assert.True(IsMiddleLit(), "the shine effect must light up the middle of the card");

        // without an override, there is nothing to undo
        var controller = card.Add<OverrideMaterialController>();
        controller.Undo();

        // the second material replaces the first one, and shows the card without its colour and its light
        var withoutColour = new ColourEffect(Grey: 1);
        controller.SetMaterial();
        controller.SetMaterial(withoutColour);
        AssertIsDarkGrey(DrawPixel());

        // the card must be red again at once, and the light must return in the next step
        controller.Undo();
        Assert.Equal((255, 0, 0, 255), DrawPixel());
        StepWorld();
        Assert.True(IsMiddleLit(), "the shine effect must continue");

        // a red pixel contains no green, but a white one does
        bool IsMiddleLit() => DrawPixel().G > 100;
    }

    static void AssertIsDarkGrey((byte R, byte G, byte B, byte A) pixel)
    {
        Assert.Equal(pixel.R, pixel.G);
        Assert.Equal(pixel.R, pixel.B);
        Assert.InRange(pixel.R, 61, 89);
    }

    /// <summary>Adds a red card, over which a white light moves so slowly that it stays in the middle during the test.</summary>
    SceneObject AddRedCardWithLightInMiddle()
    {
        var card = AddBox(Screen, "card", new(40), new(1, 0, 0));
        card.Add<ShineEffect>(static shine =>
        {
            shine.CrossingSeconds = 100;
            shine.SecondsBetweenStarts = 100;
        });
        StepWorld(50 * GameTime.StepsPerSecond);
        return card;
    }
}
