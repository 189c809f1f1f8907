namespace Vantor.UI;

/// <summary>Lets the auctioneer in the small portrait blink, and move the mouth while speaking.</summary>
public sealed class AuctioneerFace : Component
{
    const float SecondsBetweenBlinks = 3.4f, BlinkSeconds = 0.14f, SpeechSeconds = 1.1f;

    /// <summary>How long the mouth keeps each of its heights while the auctioneer speaks.</summary>
    const float SecondsPerMouth = 0.1f;

    /// <summary>The sizes and positions of the eyes and the mouth, in layout units from the middle of the picture's lower edge.</summary>
    const float EyeWidth = 19, EyeHeight = 24, EyeY = 70, MouthWidth = 13, MouthY = 46;
    static readonly float[] eyeOffsets = [-11, 18];

    /// <summary>The heights of the open mouth, one after another. At 0, the mouth in the picture is visible.</summary>
    static readonly float[] mouthHeights = [6, 3, 7, 0, 7, 4, 6, 0, 7, 5];

    static readonly BoxStyle
        lidStyle = BoxStyle.Plain with { FillColour = Colour.FromHex("CF8C5C"), CornerRadius = EyeWidth / 2 },
        lashStyle = BoxStyle.Plain with { FillColour = Colour.FromHex("3A2622"), CornerRadius = 1.5f },
        mouthStyle = BoxStyle.Plain with { FillColour = Colour.FromHex("55202A"), CornerRadius = 6 };

    readonly Listeners listeners = new();
    SceneObject closedEyes = null!, openMouth = null!;

    /// <summary>True while the auction is interrupted. The face doesn't move then.</summary>
    bool isPaused;
    double speechStartTime = double.MinValue;
    float shownMouthHeight;

    /// <param name="portrait">The auctioneer's picture. It needs a <see cref="CachedUiLayer"/>, so that it is only painted anew when the face changes.</param>
    public static AuctioneerFace Build(SceneObject portrait) => portrait.Add<AuctioneerFace>(face =>
    {
        face.closedEyes = portrait.AddChild("closed eyes").FillParent();
        foreach (var offset in eyeOffsets)
            AddClosedEye(face.closedEyes, offset);

        face.openMouth = portrait.AddChild("mouth").PinAt(Anchor.Bottom, size: new(MouthWidth, 0), offset: new(4, MouthY));
        face.openMouth.Rect!.Pivot = Anchor.Top;
        face.openMouth.AddBackground(mouthStyle);
        face.closedEyes.SetActive(false);
        face.openMouth.SetActive(false);
    });

    static void AddClosedEye(SceneObject parent, float offset)
    {
        const float lashWidth = 15, lashThickness = 3;
        var lid = parent.AddChild("lid").PinAt(Anchor.Bottom, size: new(EyeWidth, EyeHeight), offset: new(offset, EyeY - EyeHeight / 2));
        lid.AddBackground(lidStyle);
        lid.AddChild("lashes").PinAt(Anchor.Centre, size: new(lashWidth, lashThickness), offset: new(0, -5)).AddBackground(lashStyle);
    }

    protected override void OnEnabled() => listeners.Add<TriggerAuctionPause>(pause => isPaused = pause.pauseSettings.pauseEverything);

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Lets the mouth move as long as it takes to say a short sentence.</summary>
    public void Speak() => speechStartTime = World.Time.ScaledSeconds;

    protected override void OnStep()
    {
        var isBlinking = !isPaused && World.Time.ScaledSeconds % SecondsBetweenBlinks < BlinkSeconds;
        if (isBlinking != closedEyes.IsActiveSelf)
            closedEyes.SetActive(isBlinking);

        var mouthHeight = GetMouthHeight();
        if (mouthHeight != shownMouthHeight)
            ShowMouth(mouthHeight);
    }

    float GetMouthHeight()
    {
        var seconds = World.Time.ScaledSeconds - speechStartTime;
        var isSpeaking = !isPaused && seconds < SpeechSeconds;
        return isSpeaking ? mouthHeights[(int)(seconds / SecondsPerMouth) % mouthHeights.Length] : 0;
    }

    void ShowMouth(float height)
    {
        shownMouthHeight = height;
        openMouth.SetActive(height > 0);
        openMouth.Rect!.SizeDelta = new(MouthWidth, height);
    }
}
