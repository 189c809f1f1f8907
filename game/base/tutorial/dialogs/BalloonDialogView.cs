namespace Vantor.DialogSystem;

/// <summary>A speech balloon with the speaker's portrait. Its text appears letter by letter.</summary>
public partial class BalloonDialogView : Component
{
    /// <summary>The longest time to wait for the portrait. If it takes longer, the balloon opens without it and the portrait appears later.</summary>
    const float MaxLoadSeconds = 1.5f;

    public BaseTransition openTransition = null!;
    public Text balloonText = null!;
    public UICharacter uiCharacter = null!;
    public TypewriterTextUI typewriterByCharacter = null!;

    Vector2 originalPivot;

    /// <summary>The width that the balloon's own portrait needs at one edge of the balloon.</summary>
    float portraitSpace;
    bool isPortraitOnRight;
    CharacterType speakerType = CharacterType.NONE;

    public BalloonSettingsData? balloonSettings { get; private set; }

    protected override void OnCreated() => originalPivot = Rect.Pivot;

    protected override void OnDisabled() => Reset();

    /// <summary>Returns a portrait of this character outside the balloon, or null if none is visible on the screen.</summary>
    public UICharacter? FindSpeakerOnScreen(CharacterType character)
    {
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        return World.Scenes.FindAll<UICharacter>().Find(portrait =>
            portrait != uiCharacter && portrait.currentCharacter == character && screen.Contains(portrait.Rect.WorldBounds.Centre));
    }

    /// <summary>Shows or hides the balloon's own portrait. The text also uses the space of a hidden portrait.</summary>
    public void SetPortraitVisible(bool isShown)
    {
        uiCharacter.Object.SetActive(isShown);
        SetTextMargins(hasPortrait: isShown);
    }

    /// <summary>Sets the distances between the balloon's text and its edges. The portrait lies between the text and one of the edges.</summary>
    void SetTextMargins(bool hasPortrait)
    {
        var (left, right) = (hasPortrait, isPortraitOnRight) switch
        {
            (false, _) => (Theme.SpacingL, Theme.SpacingL),
            (true, false) => (portraitSpace, Theme.SpacingM),
            (true, true) => (Theme.SpacingL, portraitSpace),
        };
        const float bottom = Theme.SpacingS, top = Theme.SpacingXS;
        balloonText.Rect.OffsetMin = new(left, bottom);
        balloonText.Rect.OffsetMax = new(-right, -top);
    }

    void Reset()
    {
        openTransition.SetState(doEnable: false);
        Rect.Pivot = originalPivot;
    }

    /// <summary>Prepares the balloon for a conversation. The task ends as in <see cref="FillCharacter"/>.</summary>
    public Task Fill(BalloonSettingsData settings)
    {
        balloonSettings = settings;
        return FillCharacter(settings.targetCharacter);
    }

    /// <summary>Prepares the balloon for a single text. The task ends as in <see cref="FillCharacter"/>.</summary>
    public Task Fill(CharacterType character)
    {
        balloonSettings = null;
        return FillCharacter(character);
    }

    /// <summary>Loads the speaker's portrait. The task ends when it is loaded, when loading fails, or after <see cref="MaxLoadSeconds"/>.</summary>
    public async Task FillCharacter(CharacterType character)
    {
        speakerType = character;
        await uiCharacter.FillCharacter(character, ExpressionType.NONE).WithTimeout(MaxLoadSeconds);
    }

    /// <summary>Sets the balloon's text, and starts to show it letter by letter.</summary>
    public void SetText(string text)
    {
        balloonText.Content = text;
        // an inactive balloon starts typing later, when it is shown
        if (Object.IsActiveInHierarchy)
            typewriterByCharacter.ShowText(text, withAnimation: true);
    }

    /// <summary>Makes a small balloon only as wide as its text needs.</summary>
    public void ShrinkToTextWidth()
    {
        var leftMargin = balloonText.Rect.OffsetMin.X;
        var rightMargin = -balloonText.Rect.OffsetMax.X;
        var bothMargins = leftMargin + rightMargin;
        var largestTextSize = new Vector2(SmallBalloonSize.X - bothMargins, balloonText.Rect.Height);

        // centred text has lines of similar length, so its longest line is as short as possible
        var centredStyle = balloonText.Style with { Align = TextAlign.Centre };
        var layout = TextLayout.Create(balloonText.Content, centredStyle, largestTextSize);

        // rounded up, with one unit to spare
        var textWidth = MathF.Ceiling(layout.Size.X) + 1;
        Rect.Size = Rect.Size with { X = bothMargins + textWidth };
    }

    /// <summary>Opens the balloon, and shows its text letter by letter.</summary>
    public void Show()
    {
        Object.SetActive(true);
        openTransition.Show();
        typewriterByCharacter.ShowText(balloonText.Content, withAnimation: true);
    }

    /// <summary>Plays a short sound of the speaker's voice.</summary>
    public async Task PlayVoice()
    {
        // characters have no sounds of their own for conversations
        var voice = HelperCharacter.GetCharacterMoodAudioAsset(speakerType, CharacterMood.BALANCED, CharacterInteractionType.BID_MADE_PROFIT);
        if (voice is null)
            return;

        var clip = await voice.Load();
        if (clip is not null)
            Send(new TriggerNpcAudio(new NpcAudioData { npcAudioClip = clip }));
    }

    public void Hide() => openTransition.Hide();

    /// <summary>Returns whether the text is still appearing letter by letter.</summary>
    public bool CanSkip() => typewriterByCharacter.IsTyping;

    /// <summary>Shows the whole text at once.</summary>
    public void SkipText() => typewriterByCharacter.ShowText(balloonText.Content, withAnimation: false);
}
