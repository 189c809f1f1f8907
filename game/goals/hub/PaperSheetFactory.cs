namespace Vantor.UI.Kit;

/// <summary>Creates the sheets of paper on the notice board, with their pins and stamps.</summary>
public static class PaperSheetFactory
{
    public static readonly BoxStyle
        PaperStyle = new()
        {
            FillColour = Theme.Paper,
            GradientBottomColour = Theme.PaperBottom,
            CornerRadius = 4,
            ShadowWidth = 14,
            ShadowOffset = 5,
            ShadowColour = new(0.16f, 0.11f, 0.05f, 0.38f),
        },
        GoldenPinStyle = new()
        {
            FillColour = Colour.FromHex("FFE07A"),
            GradientBottomColour = Colour.FromHex("E0A420"),
            CornerRadius = 20,
            GlossStrength = 0.4f,
            ShadowWidth = 5,
            ShadowOffset = 3,
            ShadowColour = new(0.16f, 0.11f, 0.05f, 0.5f),
        };

    static readonly BoxStyle
        pinStyle = new()
        {
            FillColour = Colour.FromHex("F4685F"),
            GradientBottomColour = Theme.RedEdge,
            CornerRadius = 20,
            GlossStrength = 0.4f,
            ShadowWidth = 5,
            ShadowOffset = 3,
            ShadowColour = new(0.16f, 0.11f, 0.05f, 0.5f),
        };

    /// <summary>Adds a sheet of paper that is fixed with a pin.</summary>
    /// <param name="tiltDegrees">Angle at which the sheet hangs, in degrees.</param>
    public static SceneObject AddPaperSheet(this SceneObject parent, Vector2 size, float tiltDegrees = 0, string name = "sheet")
    {
        var sheet = parent.AddChild(name).SetFixedSize(size.X, size.Y);
        sheet.Add<CachedUiLayer>();
        sheet.AddBackground(PaperStyle);
        sheet.LocalEulerAngles = new(0, 0, tiltDegrees);
        sheet.AddChild("pin").PinAt(Anchor.Top, size: new(18), offset: new(0, 7)).AddBackground(pinStyle);
        return sheet;
    }

    /// <summary>Adds the red stamp that marks a goal as done. The stamp is hidden at first.</summary>
    /// <param name="backgroundColour">The background colour of the stamp. It is only needed if the area below the stamp is coloured.</param>
    public static SceneObject AddDoneStamp(this SceneObject sheet, Vector2 size, float fontSize, Colour backgroundColour = default)
    {
        var frameStyle = new BoxStyle
        {
            FillColour = backgroundColour,
            BorderWidth = fontSize / 6,
            BorderColour = Theme.Red.WithAlpha(0.8f),
            CornerRadius = fontSize / 3,
        };
        var textStyle = Theme.Title with
        {
            FontSize = fontSize,
            Colour = Theme.Red.WithAlpha(0.85f),
            OutlineWidth = 0,
            OutlineDrop = 0,
            Align = TextAlign.Centre,
        };

        var stamp = sheet.AddChild("stamp");
        stamp.Add<CachedUiLayer>();
        stamp.AddBackground(frameStyle);
        stamp.AddText(new LocalizedText(TextTables.HubTasks, "done"), textStyle).FillParent(size.Y / 12);
        stamp.LocalEulerAngles = new(0, 0, 12);
        stamp.SetActive(false);
        return stamp;
    }

    /// <summary>Lets the sheet swing on its pin for a moment.</summary>
    public static void AnimateSwing(this SceneObject sheet) => sheet.TweenRotationSwing(new(0, 0, 4), 0.7f, swingsPerSecond: 4);

    /// <summary>Returns a line of text that shows the amount and the icon of each reward.</summary>
    public static string CreateRewardText(IEnumerable<RewardValueDataWithString> rewards)
    {
        return string.Join("  ", rewards.Select(FormatReward));

        static string FormatReward(RewardValueDataWithString reward)
        {
            var amount = HelperConvertAndFormat.FormatNumber(reward.value);
            var icon = HelperConvertAndFormat.GetTextIcon(reward.GetRewardSubType());
            return $"{amount} {icon}";
        }
    }
}
