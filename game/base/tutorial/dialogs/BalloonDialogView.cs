namespace Vantor.DialogSystem;

/// <summary>A balloon with its speaker's face, in which a sentence is typed out.</summary>
public partial class BalloonDialogView : Component
{
    /// <summary>A portrait that takes longer comes later.</summary>
    const float MostSecondsToLoad = 1.5f;

    public BaseTransition openTransition = null!;
    public Text balloonText = null!;
    public UICharacter uiCharacter = null!;
    public TypewriterTextUI typewriterByCharacter = null!;

    Vector2 originalPivot;

    /// <summary>What the face takes of the balloon, from its left edge or, below 0, from its right one.</summary>
    float besideFace;
    CharacterType speaker = CharacterType.NONE;

    public BalloonSettingsData? balloonSettings { get; private set; }

    protected override void OnCreated() => originalPivot = Rect.Pivot;

    protected override void OnDisabled() => Reset();

    /// <summary>Who can be seen himself needs no face in his balloon.</summary>
    /// <returns>Where he is seen.</returns>
    public UICharacter? ShowFaceOf(CharacterType character)
    {
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSize);
        var speaker = World.Scenes.FindAll<UICharacter>().Find(one => one != uiCharacter && one.currentCharacter == character && screen.Contains(one.Rect.World.Centre));
        ShowFace(speaker is null);
        return speaker;
    }

    void ShowFace(bool isShown)
    {
        uiCharacter.Object.SetActive(isShown);
        var (left, right) = isShown ? (MathF.Max(besideFace, Theme.Wide), MathF.Max(-besideFace, Theme.Room)) : (Theme.Wide, Theme.Wide);
        (balloonText.Rect.OffsetMin, balloonText.Rect.OffsetMax) = (new(left, Theme.Space), new(-right, -Theme.Gap));
    }

    void Reset()
    {
        openTransition.SetState(false);
        Rect.Pivot = originalPivot;
    }

    public Task Fill(BalloonSettingsData settings)
    {
        balloonSettings = settings;
        return FillCharacter(settings.targetCharacter);
    }

    public Task Fill(CharacterType character)
    {
        balloonSettings = null;
        return FillCharacter(character);
    }

    /// <summary>Ends when the face is there, or can't be had.</summary>
    public async Task FillCharacter(CharacterType character)
    {
        speaker = character;
        await uiCharacter.FillCharacter(character, ExpressionType.NONE).OrAfter(MostSecondsToLoad);
    }

    /// <summary>Types a sentence.</summary>
    public void SetText(string text)
    {
        // a balloon that is still hidden begins when it shows
        balloonText.Content = text;
        if (Object.ActiveInHierarchy)
            typewriterByCharacter.ShowText(text, withAnimation: true);
    }

    /// <summary>A small balloon takes no more room than its sentence needs, in lines of like length.</summary>
    public void FitWidth()
    {
        var beside = balloonText.Rect.OffsetMin.X - balloonText.Rect.OffsetMax.X;
        var lines = TextLayout.Make(balloonText.Content, balloonText.Style with { Align = TextAlign.Centre }, new Vector2(SmallSize.X - beside, balloonText.Rect.Height));
        Rect.Size = Rect.Size with { X = beside + MathF.Ceiling(lines.Size.X) + 1 };
    }

    public void Show()
    {
        Object.SetActive(true);
        openTransition.DoTween(true);
        typewriterByCharacter.ShowText(balloonText.Content, withAnimation: true);
    }

    /// <summary>The speaker is heard, without words.</summary>
    public async Task Murmur()
    {
        if (HelperCharacter.GetCharacterMoodAudioAsset(speaker, CharacterMood.BALANCED, CharacterInteractionType.BID_MADE_PROFIT) is { } voice && await voice.Load() is { } clip)
            Send(new TriggerNpcAudio(new NpcAudioData { npcAudioClip = clip }));
    }

    public void Hide() => openTransition.DoTween(false);

    public bool CanSkip() => typewriterByCharacter.IsTyping;

    public void SkipText() => typewriterByCharacter.ShowText(balloonText.Content, withAnimation: false);
}
