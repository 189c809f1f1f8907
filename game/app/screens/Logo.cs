namespace Vantor.UI;

/// <summary>The game's name, with each letter on a storage box.</summary>
static class Logo
{
    const string Name = "VANTOR";
    const float BoxSize = 92, Pitch = 98, Swing = 7;

    public static readonly Vector2 Size = new(Name.Length * Pitch, 130);

    /// <summary>The logo's scale above the picture of the town. It is smaller there, to leave space for a popup.</summary>
    const float ScaleAboveTown = 0.85f;

    static readonly ButtonStyle[] colours = [ButtonStyle.Go, ButtonStyle.See, ButtonStyle.Close, ButtonStyle.Buy, ButtonStyle.Go, ButtonStyle.See];

    public static SceneObject Build(SceneObject parent)
    {
        var logo = parent.Child("logo");
        logo.Rect!.SizeDelta = Size;
        for (var index = 0; index < Name.Length; index++)
        {
            var (boxStyle, textStyle) = Theme.GetButtonStyle(colours[index]);
            var direction = index % 2 == 0 ? 1 : -1;
            var crate = logo.Child("box").PinAt(new(0.5f), new(BoxSize), new((index - (Name.Length - 1) / 2f) * Pitch, direction * Swing));
            crate.LocalAngles = new(0, 0, direction * 4);
            crate.Add<TextureLayer>();
            crate.AddBackground(boxStyle with { Radius = 20, Edge = 9, Shadow = 18, ShadowDrop = 8 });
            var letter = crate.Text(Name[index].ToString(), textStyle with { Size = 62, OutlineWidth = 3.5f, OutlineDrop = 4 });
            letter.Object.FillParent();
            letter.Rect.OffsetMin = new(0, 9);
        }
        return logo;
    }

    /// <summary>Positions the logo between the centre of the screen (0) and its place above the town (1).</summary>
    public static SceneObject SetPosition(this SceneObject logo, float progress)
    {
        logo.PinAt(new(0.5f, (1 + progress) / 2), Size, new(0, Maths.Lerp(Theme.SpacingL, -Theme.SpacingS, progress)));
        logo.LocalScale = new(Maths.Lerp(1, ScaleAboveTown, progress));
        return logo;
    }
}
