using Vantor.Ads;

namespace Vantor.Theatre;

/// <summary>A banner ad that announces puppet plays, one after another. These plays are the game's own full-screen ads.</summary>
public sealed class BuiltInBannerAd : Component
{
    /// <summary>The drawing order: above all pages of the game, but below the popups that lie above all scenes.</summary>
    const int DrawingOrder = CanvasSortOrder.MissingMoneyPopup - 1;

    const float BannerWidth = 266, BannerHeight = 54, ObjectSize = 62, Margin = 8, TopBarHeight = 72, TurnSeconds = 0.22f;
    const double SecondsPerPlay = 12;

    static readonly BoxStyle
        bannerStyle = new()
        {
            FillColour = Colour.FromHex("FFF3D6"),
            GradientBottomColour = Colour.FromHex("F3DDA9"),
            CornerRadius = 14,
            BorderWidth = 4,
            BorderColour = Colour.FromHex("8A5220"),
            ShadowWidth = 8,
            ShadowOffset = 3,
        },
        curtainStyle = new() { FillColour = Colour.FromHex("D8392F"), GradientBottomColour = Colour.FromHex("A5221F"), CornerRadius = 10 };

    Image objectImage = null!;
    Text playText = null!;
    SceneObject bannerObject = null!;
    int playIndex = -1;
    double nextChangeTime;

    public static BuiltInBannerAd ShowBannerAd(BannerPosition position)
    {
        var root = Canvas.Create("playbill", DrawingOrder).Object;
        root.KeepAcrossScenes();
        return root.Add<BuiltInBannerAd>(banner =>
        {
            var anchor = GetAnchor(position);
            banner.bannerObject = root.AddChild("strip").PinAt(anchor, size: new(BannerWidth, BannerHeight), offset: GetOffsetFromEdge(anchor));
            banner.BuildContent();
        });
    }

    /// <summary>Builds a small curtain with a picture in front of it, and a text beside it.</summary>
    void BuildContent()
    {
        const float ContentHeight = BannerHeight - 12;
        const float LeftMargin = 7, CurtainWidth = 62, Gap = 5, RightMargin = 10;
        const float TextWidth = BannerWidth - LeftMargin - CurtainWidth - Gap - RightMargin;

        bannerObject.AddBackground(bannerStyle);
        var curtain = bannerObject.AddChild("curtain").PinAt(Anchor.Left, size: new(CurtainWidth, ContentHeight), offset: new(LeftMargin, 0));
        curtain.AddBackground(curtainStyle);
        objectImage = curtain.AddEmptyPicture(ObjectSize);
        objectImage.PinAt(Anchor.Centre, size: new(ObjectSize), offset: new(0, 4));

        playText = bannerObject.AddEmptyText(Theme.CardName with { FontSize = 14, MinFontSize = 9, Align = TextAlign.Centre });
        playText.PinAt(Anchor.Right, size: new(TextWidth, ContentHeight), offset: new(-RightMargin, 0));
    }

    /// <summary>Returns the offset that moves the banner a little away from the edges of the screen, and below the game's top bar.</summary>
    static Vector2 GetOffsetFromEdge(Vector2 anchor)
    {
        // 1 at the left or lower edge, -1 at the opposite edge, 0 in the middle
        var directionToCentre = Vector2.One - 2 * anchor;
        var isAtTop = anchor.Y == 1;
        return directionToCentre * Margin - new Vector2(0, isAtTop ? TopBarHeight : 0);
    }

    /// <summary>Returns the banner's position on the screen, from (0, 0) at the lower left to (1, 1) at the upper right.</summary>
    static Vector2 GetAnchor(BannerPosition position) => position switch
    {
        BannerPosition.TopLeft => new(0, 1),
        BannerPosition.TopCenter => new(0.5f, 1),
        BannerPosition.TopRight => Vector2.One,
        BannerPosition.CenterLeft => new(0, 0.5f),
        BannerPosition.CenterRight => new(1, 0.5f),
        BannerPosition.BottomLeft => Vector2.Zero,
        BannerPosition.BottomCenter => new(0.5f, 0),
        BannerPosition.BottomRight => new(1, 0),
        _ => new(0.5f),
    };

    protected override void OnStep()
    {
        if (World.Time.UnscaledSeconds < nextChangeTime)
            return;

        nextChangeTime = World.Time.UnscaledSeconds + SecondsPerPlay;
        AnnounceNextPlay();
    }

    void AnnounceNextPlay()
    {
        playIndex = (playIndex + 1) % PuppetPlay.AllPlays.Count;
        var play = PuppetPlay.AllPlays[playIndex];
        objectImage.Picture = Icons.GetModelPicture(play.ObjectName);
        playText.Content = play.CaptionText;

        // looks as if the banner turned to its other side
        bannerObject.LocalScale = new(1, 0.1f, 1);
        bannerObject.TweenScale(Vector3.One, TurnSeconds, Ease.BackOut, unscaled: true);
    }
}
