using Vantor.Ads;

namespace Vantor.Theatre;

/// <summary>A banner ad that shows the theatre's plays one after another.</summary>
public sealed class TheatreBanner : Component
{
    const float Width = 266, Height = 54, ThingSize = 62, Margin = 8, TopBar = 72, TurnSeconds = 0.22f;
    const double ShownSeconds = 12;

    static readonly BoxStyle
        cardboard = new()
        {
            Fill = Colour.FromHex("FFF3D6"),
            FillBelow = Colour.FromHex("F3DDA9"),
            Radius = 14,
            Border = 4,
            BorderColour = Colour.FromHex("8A5220"),
            Shadow = 8,
            ShadowDrop = 3,
        },
        cloth = new() { Fill = Colour.FromHex("D8392F"), FillBelow = Colour.FromHex("A5221F"), Radius = 10 };

    Image thing = null!;
    Text line = null!;
    SceneObject strip = null!;
    int play = -1;
    double next;

    public static TheatreBanner Open(BannerPosition position)
    {
        var root = Canvas.Create("playbill", CanvasSortOrder.MissingMoney - 1).Object;
        root.KeepAcrossScenes();
        var anchor = GetAnchor(position);
        return root.Add<TheatreBanner>(banner =>
        {
            banner.strip = root.Child("strip").PinAt(anchor, new(Width, Height),
                (Vector2.One - 2 * anchor) * Margin - new Vector2(0, anchor.Y == 1 ? TopBar : 0));
            banner.strip.AddBackground(cardboard);
            var curtain = banner.strip.Child("curtain").PinAt(new(0, 0.5f), new(Height + 8, Height - 12), new(7, 0));
            curtain.AddBackground(cloth);
            banner.thing = curtain.Picture(null, ThingSize);
            banner.thing.Object.PinAt(new(0.5f), new(ThingSize), new(0, 4));
            banner.line = banner.strip.Text("", Theme.CardName with { Size = 14, MinSize = 9, Align = TextAlign.Centre });
            banner.line.Object.PinAt(new(1, 0.5f), new(Width - Height - 30, Height - 12), new(-10, 0));
        });
    }

    /// <summary>Returns the position on the screen, from (0, 0) at the lower left to (1, 1) at the upper right.</summary>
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
        if (World.Time.UnscaledNow < next)
            return;
        next = World.Time.UnscaledNow + ShownSeconds;
        play = (play + 1) % TheatrePlay.All.Count;
        thing.Picture = Icons.Portrait(TheatrePlay.All[play].ObjectName);
        line.Content = TheatrePlay.All[play].Text;
        strip.LocalScale = new(1, 0.1f, 1);
        strip.TweenScale(Vector3.One, TurnSeconds, Ease.BackOut, unscaled: true);
    }
}
