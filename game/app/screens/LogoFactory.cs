namespace Vantor.UI;

/// <summary>The game's name, with each letter on a storage box.</summary>
static class LogoFactory
{
    const string GameName = "VANTOR";
    const float BoxSize = 92, LetterDistance = 98, VerticalOffset = 7;

    public static readonly Vector2 LogoSize = new(GameName.Length * LetterDistance, 130);

    /// <summary>The logo's scale above the picture of the town. It is smaller there, to leave space for a popup.</summary>
    const float ScaleAboveTown = 0.85f;

    static readonly ButtonStyle[] letterStyles =
        [ButtonStyle.Accent, ButtonStyle.Navigation, ButtonStyle.Close, ButtonStyle.Primary, ButtonStyle.Accent, ButtonStyle.Navigation];

    public static SceneObject AddLogo(SceneObject parent)
    {
        var logo = parent.AddChild("logo");
        logo.Rect!.SizeDelta = LogoSize;
        for (var index = 0; index < GameName.Length; index++)
            AddLetterBox(logo, index);
        return logo;
    }

    static void AddLetterBox(SceneObject logo, int index)
    {
        var centreIndex = (GameName.Length - 1) / 2f;
        var xFromCentre = (index - centreIndex) * LetterDistance;

        // the boxes are alternately moved up and down, and tilted to the left and to the right
        const float TiltDegrees = 4;
        var direction = index % 2 == 0 ? 1 : -1;
        var box = logo.AddChild("box").PinAt(Anchor.Centre, size: new(BoxSize), offset: new(xFromCentre, direction * VerticalOffset));
        box.LocalEulerAngles = new(0, 0, direction * TiltDegrees);
        box.Add<CachedUiLayer>();
        FillLetterBox(box, GameName[index], letterStyles[index]);
    }

    static void FillLetterBox(SceneObject box, char character, ButtonStyle style)
    {
        const float EdgeHeight = 9;
        var (boxStyle, textStyle) = Theme.GetButtonStyle(style);
        box.AddBackground(boxStyle with { CornerRadius = 20, EdgeHeight = EdgeHeight, ShadowWidth = 18, ShadowOffset = 8 });
        var letter = box.AddText(character.ToString(), textStyle with { FontSize = 62, OutlineWidth = 3.5f, OutlineDrop = 4 });

        // centres the letter on the front of the box, which ends above its darker lower edge
        letter.FillParent();
        letter.Rect.OffsetMin = new(0, EdgeHeight);
    }

    public static SceneObject PlaceLogoInCentre(this SceneObject logo) => logo.PlaceLogoBetweenCentreAndTop(fractionToTop: 0);

    public static SceneObject PlaceLogoNearTop(this SceneObject logo) => logo.PlaceLogoBetweenCentreAndTop(fractionToTop: 1);

    /// <summary>Positions the logo between the centre of the screen (0) and its place above the town (1).</summary>
    public static SceneObject PlaceLogoBetweenCentreAndTop(this SceneObject logo, float fractionToTop)
    {
        logo.PinAt(new(0.5f, (1 + fractionToTop) / 2), size: LogoSize, offset: new(0, Maths.Lerp(Theme.SpacingL, -Theme.SpacingS, fractionToTop)));
        logo.LocalScale = new(Maths.Lerp(1, ScaleAboveTown, fractionToTop));
        return logo;
    }
}

/// <summary>Lets the letters of the logo on a door hop one after another while the player waits.</summary>
sealed class HoppingLetters : Component
{
    const float SecondsUntilFirstLetter = 0.5f, SecondsBetweenLetters = 0.09f, HopSeconds = 0.35f, HopHeight = 34;

    /// <summary>Seconds between two hops of the same letter.</summary>
    const float RepetitionSeconds = 0.9f;

    float secondsVisible;
    Vector2[] positions = [];

    protected override void OnCreated() => positions = [.. Object.Children.Select(static letter => letter.Rect!.AnchoredPosition)];

    protected override void OnEnabled()
    {
        secondsVisible = 0;
        Object.LocalScale = new(RandomItemPictures.GetEnlargement(Object.Parent!.Rect!));
    }

    protected override void OnStep()
    {
        secondsVisible += World.Time.UnscaledDeltaSeconds;
        for (var index = 0; index < positions.Length; index++)
        {
            var secondsSinceFirstHop = secondsVisible - SecondsUntilFirstLetter - index * SecondsBetweenLetters;
            var secondsSinceLastHop = secondsSinceFirstHop % RepetitionSeconds;

            // the seconds are negative before the first hop. After each hop, the letter stays on the ground until the next one
            var hopProgress = Math.Clamp(secondsSinceLastHop / HopSeconds, 0, 1);
            var height = HopHeight * Maths.GetHopHeight(hopProgress);
            Object.Children[index].Rect!.AnchoredPosition = positions[index] + new Vector2(0, height);
        }
    }
}
