namespace Tests.Game.Core.Common.Feedbacks;

public sealed class FeedbackTests : UiTest
{
    readonly List<(PlayAudioData Sound, bool Stops)> playedSounds = [];

    public FeedbackTests() => EventManager.Instance.AddListener<TriggerAudio>(sound => playedSounds.Add((sound.data, sound.mustStop)));

    FeedbacksSystem AddFeedbackPlayer(params BaseFeedback[] feedbacks) => Screen.Add<FeedbacksSystem>(player => player.feedbacks = [.. feedbacks]);

    [Fact]
    public void FeedbacksSystem_plays_only_active_feedbacks_and_finds_feedbacks_by_name()
    {
        var voice = new VariableAudioFeedback { feedbackName = "hello" };
        var sound = new AudioFeedback { feedbackName = "hello", mustStop = true };
        var silent = new AudioFeedback { isActive = false };
        var player = AddFeedbackPlayer(voice, sound, silent);
        voice.isActive = false;
        player.PlayFeedbacks();
        player.StopFeedbacks();
        player.StopFeedbacks();
        Assert.Equal([(sound.data, false), (sound.data, true)], playedSounds);
        Assert.Same(voice, player.GetFeedback("hello"));
        Assert.Same(sound, player.GetFeedback<AudioFeedback>("hello"));
        Assert.Same(silent, player.GetFeedback("AudioFeedback"));
        Assert.False(player.Contains("Hello"));
        Assert.False(player.TryGetFeedback<ColorFeedback>("hello", out _));
    }

    [Fact]
    public void Colour_and_scale_feedbacks_restore_the_original_values_when_played_twice()
    {
        var image = AddBox(Screen, "image", new(10)).Get<BoxGraphic>()!;
        var sun = Screen.Add<SunLight>();
        var before = (image.Tint, sun.Colour, sun.Intensity, image.Object.LocalScale);
        var player = AddFeedbackPlayer(
            new ColorFeedback { targetColor = new(1, 0, 0), targetIntensity = 3, targetImages = [image], targetLights = [sun] },
            new ScaleAnimationFeedback { targetTransform = image.Object, timeAnimation = 0.2f });
        player.PlayFeedbacks();
        StepWorld(10);
        player.PlayFeedbacks();
        Assert.Equal(new Colour(1, 0, 0), image.Tint);
        Assert.Equal(3f, sun.Intensity);
        Assert.InRange(image.Object.LocalScale.X, 1.1f, 1.3f);
        player.StopFeedbacks();
        Assert.Equal(before, (image.Tint, sun.Colour, sun.Intensity, image.Object.LocalScale));
        player.PlayFeedbacks();
        StepWorld(30);
        Assert.Equal(1, image.Object.LocalScale.X, 0.01f);
        player.PlayFeedbacks();
        StepWorld(5);
        player.Enabled = false;
        StepWorld(30);
        Assert.Equal(1, image.Object.LocalScale.X);
    }

    [Fact]
    public void Feedback_replays_the_whole_entry_animation_of_a_visible_element()
    {
        var element = AddBox(Screen, "element", new(10));
        var transition = element.Add<ScaleTransition>();
        AddFeedbackPlayer(new TweenTransitionFeedback { tweenTransition = transition, randomDelay = true, minTimeDelay = 0.1f, maxTimeDelay = 0.2f })
            .PlayFeedbacks();
        StepWorld(5);
        Assert.Equal(Vector3.Zero, element.LocalScale);
        StepWorld(30);
        Assert.Equal(Vector3.One, element.LocalScale);
    }

    static readonly PooledTemplate<TextualFeedbackFX> textTemplate = new("words", static parent =>
    {
        var text = parent.AddEmptyText();
        text.Rect.SizeDelta = new(200, 30);
        return text.Object.Add<TextualFeedbackFX>(fx =>
            (fx.text, fx.typewriter, fx.feedbackDuration) = (text, text.Object.Add<TypewriterTextUI>(type => type.targetText = text), 0.5f));
    });

    [Fact]
    public void Floating_text_rises_disappears_and_is_reused()
    {
        var first = textTemplate.Take(Screen);
        first.InitializeAndPlay("+40", new(100, 100, 0), Colour.White);
        StepWorld(31);
        Assert.Equal(180f, first.Object.Position.Y);
        Assert.True(first.Object.IsActiveSelf);
        StepWorld(20);
        Assert.False(first.Object.IsActiveSelf);
        var second = textTemplate.Take(Screen);
        Assert.Same(first, second);
        second.InitializeAndPlay("+50", Vector3.Zero, Colour.White);
        EventManager.Instance.DispatchEvent(new TriggerDestroyParticleTextualFeedbacks());
        Assert.False(second.Object.IsActiveSelf);
        StepWorld(60);
        Assert.Same(second, textTemplate.Take(Screen));
        Assert.True(second.Object.IsActiveSelf);

        // shows a whole sentence, which must stay longer than a single word
        second.InitializeAndPlay("Only one of each kind", Vector3.Zero, Colour.White);
        StepWorld(80);
        Assert.Equal(second.text.LetterCount, Math.Min(second.text.LetterCount, second.text.VisibleLetterCount));
        Assert.Equal(1f, second.text.Tint.A);
    }

    [Theory]
    [InlineData(10, 300, 6)]
    [InlineData(2, 300, 2)]
    [InlineData(10, 20, 6)]
    public void Icon_burst_calls_its_callback_once_on_first_arrival_or_early_end(int amount, int steps, int expectedIcons)
    {
        var arrived = new List<int>();
        var visibleIcons = 0;
        var burst = Screen.AddChild("burst").Add<ParticlesBurstAndFollow>(particles =>
            particles.icons = [.. Enumerable.Range(0, 6).Select(_ => particles.Object.AddEmptyPicture(20))]);
        burst.Initialize(null, new(1000, 700, 0), 0.1f, amount, () => arrived.Add(World.Time.StepCount));
        for (var step = 0; step < steps; step++)
        {
            StepWorld();
            visibleIcons = Math.Max(visibleIcons, burst.icons.Count(static icon => icon.Object.IsActiveSelf));
        }

        Screen.SetActive(false);
        Assert.Equal(expectedIcons, visibleIcons);
        Assert.Single(arrived);
        burst.Initialize(null, Vector3.Zero, 0, amount, () => arrived.Add(0));
        burst.Object.Destroy();
        Assert.Equal(2, arrived.Count);
        if (steps == 300)
            Assert.InRange(arrived[0], (int)((0.1 + 1.4) * 60), (int)((0.1 + 1.6) * 60) + 2);
    }

    [Fact]
    public void Element_and_its_children_keep_their_colours_after_fading_out_and_in()
    {
        var card = AddBox(Screen, "card", new(40), new(1, 0, 0));
        var pale = AddBox(card, "pale", new(20), new(0, 1, 0, 0.5f));
        card.CrossFadeAlpha(0, 0, ignoreTimeScale: false);
        Assert.Equal(0, DrawInterface()[640, 360].R);
        World.Time.TimeScale = 0;
        card.CrossFadeAlpha(1, 0.2f, ignoreTimeScale: true);
        StepWorld(6);
        Assert.InRange(DrawInterface()[655, 360].R, 100, 160);
        StepWorld(8);
        Assert.Equal(255, DrawInterface()[655, 360].R);
        Assert.Equal(0.5f, pale.Get<BoxGraphic>()!.Style.FillColour.A);
    }

    [Fact]
    public void Undoing_a_material_override_restores_the_colours_and_the_shine_effect()
    {
        var card = AddBox(Screen, "card", new(40), new(1, 0, 0));
        card.Add<ShineEffect>(static shine => (shine.CrossingSeconds, shine.SecondsBetweenStarts) = (100, 100));
        StepWorld(50 * GameTime.StepsPerSecond);
        Assert.True(DrawInterface()[640, 360].G > 100, "the shine effect must light up the middle of the card");
        var controller = card.Add<OverrideMaterialController>();
        controller.Undo();
        controller.SetMaterial();
        controller.SetMaterial(new ColourEffect(1));
        var (r, g, b, _) = DrawInterface()[640, 360];
        Assert.True(r == g && g == b && r is > 60 and < 90, $"{r} {g} {b}");
        controller.Undo();
        Assert.Equal((255, 0, 0, 255), DrawInterface()[640, 360]);
        StepWorld();
        Assert.True(DrawInterface()[640, 360].G > 100, "the shine effect must continue");
    }
}
