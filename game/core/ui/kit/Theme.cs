namespace Vantor.UI.Kit;

/// <summary>The colours, sizes, box styles and text styles that all screens share.</summary>
public static class Theme
{
    public const float SpacingXS = 8, SpacingS = 12, SpacingM = 16, SpacingL = 24, SpacingXL = 32;

    /// <summary>Minimum height of everything that can be touched.</summary>
    public const float MinTouchSize = 44;

    public const float ButtonHeight = 60;

    /// <summary>Distance by which the shadow and the badge of a card extend beyond it.</summary>
    public const float CardOverhang = 12;

    static readonly Colour shade = new(0.16f, 0.11f, 0.05f, 0.26f);

    public static readonly Colour
        Ink = Colour.FromHex("3A2E22"),
        InkSoft = Colour.FromHex("775F41"),
        Paper = Colour.FromHex("FFFBF2"),
        PaperBelow = Colour.FromHex("F7EAD0"),
        PaperEdge = Colour.FromHex("DCC69C"),
        Teal = Colour.FromHex("2F8F9D"),
        TealBelow = Colour.FromHex("247784"),
        TealEdge = Colour.FromHex("185560"),
        Glass = Colour.FromHex("182642D9"),
        Track = Colour.FromHex("E2D3B3"),
        Shaded = Colour.FromHex("E4E4E4"),
        Red = Colour.FromHex("E8453C"),
        RedEdge = Colour.FromHex("A82A24"),
        Alarm = Colour.FromHex("A8132B"),
        Green = Colour.FromHex("6BD089"),
        GreenBelow = Colour.FromHex("36A45C"),
        GreenEdge = Colour.FromHex("227043"),
        Blue = Colour.FromHex("4FB3E8"),
        BlueBelow = Colour.FromHex("2C86C4"),
        BlueEdge = Colour.FromHex("1D5C8C"),
        // a light blue on which dark text is readable
        Sky = Colour.FromHex("A5DCF7"),
        SkyBelow = Colour.FromHex("6FC0EA"),
        Orange = Colour.FromHex("FFB545"),
        OrangeBelow = Colour.FromHex("F08A24"),
        OrangeEdge = Colour.FromHex("B15F10"),
        Grey = Colour.FromHex("C9CCD1"),
        GreyBelow = Colour.FromHex("A4A9B1"),
        GreyEdge = Colour.FromHex("7B818B"),
        Quiet = Colour.FromHex("FFFFFF"),
        QuietBelow = Colour.FromHex("F3EAD8"),
        QuietEdge = Colour.FromHex("D5C3A0"),
        Selected = Colour.FromHex("A8D8F5"),
        Experience = Colour.FromHex("6FD3FA"),
        ExperienceBelow = Colour.FromHex("38A9E4"),
        GainColour = Colour.FromHex("43C973"),
        LossColour = Colour.FromHex("FF6257"),
        Violet = Colour.FromHex("8455D6"),
        VioletAbove = Colour.FromHex("A982F2"),
        VioletEdge = Colour.FromHex("512E94"),
        Brown = Colour.FromHex("8C6239"),
        Gold = Colour.FromHex("E59A12"),

        // frame around selected things, and around the first place in a ranking
        GoldRim = Colour.FromHex("FFC93C"),

        // light behind rewards
        GoldLight = Colour.FromHex("FFE27A"),

        // tint for items that the player hasn't found yet: only their dark outline is visible
        UndiscoveredTint = new(0, 0, 0, 0.66f);

    public static readonly BoxStyle
        Panel = new()
        {
            Fill = Paper,
            FillBelow = PaperBelow,
            Radius = 26,
            Edge = 6,
            EdgeColour = PaperEdge,
            Shadow = 34,
            ShadowDrop = 12,
            ShadowColour = new(0.06f, 0.09f, 0.16f, 0.42f),
        },
        PanelShade = Panel with { Fill = Colour.Clear, FillBelow = null, Edge = 0 },
        PanelPaper = Panel with { RoundBottomOnly = true, Shadow = 0 },
        PanelHead = new() { Fill = Teal, FillBelow = TealBelow, Radius = 26, RoundTopOnly = true },
        Card = new()
        {
            Fill = Colour.White,
            FillBelow = Colour.FromHex("FBF6EC"),
            Radius = 16,
            Edge = 5,
            EdgeColour = QuietEdge,
            Shadow = 10,
            ShadowDrop = 4,
            ShadowColour = shade,
        },
        CardOff = Card with { Fill = Colour.FromHex("EDEBE6"), FillBelow = Colour.FromHex("E2DFD8"), Border = 2, BorderColour = Grey, EdgeColour = GreyBelow },
        WindowOff = new() { Fill = Colour.FromHex("D9D7D2"), FillBelow = Colour.FromHex("C6C5C2"), Radius = 11, Gloss = 0.15f },
        Well = new()
        {
            Fill = Colour.FromHex("EFE0C2"),
            FillBelow = Colour.FromHex("F5EAD3"),
            Radius = 16,
            Border = 1.5f,
            BorderColour = Colour.FromHex("DFCBA2"),
        },
        Pill = new() { Fill = Glass, Radius = 40 },
        Tip = new() { Fill = Glass.WithAlpha(0.96f), Radius = 14, Shadow = 10, ShadowDrop = 3, ShadowColour = shade },
        Badge = new() { Fill = Red, Radius = 40, Border = 2, BorderColour = Colour.White, Shadow = 5, ShadowDrop = 2, ShadowColour = shade },
        Veil = new() { Fill = Colour.FromHex("101B2E99") },
        SpotVeil = new() { Fill = Colour.FromHex("101B2E6B") },
        Night = new() { Fill = Colour.FromHex("152440EE"), FillBelow = Colour.FromHex("0C1526F2") },
        Transparent = new() { Fill = Colour.Clear, Radius = 12 },
        SkyBackground = new() { Fill = Colour.FromHex("6CC3DF"), FillBelow = Colour.FromHex("DDF3EE"), Radius = 18 },
        Halo = new() { Fill = Colour.White.WithAlpha(0.2f), Radius = 400 },
        Disc = new() { Fill = Colour.FromHex("DDF0F2"), FillBelow = Colour.FromHex("C9E6EA"), Radius = 200 },
        DiscOn = new() { Fill = Blue, FillBelow = BlueBelow, Radius = 200 },
        DiscOff = new() { Fill = Grey, FillBelow = GreyBelow, Radius = 200 },
        LightVeil = new() { Fill = Colour.FromHex("101B2E59") },
        CurtainNight = new() { Fill = Colour.FromHex("1D2B45"), FillBelow = Colour.FromHex("121B2E") },
        CurtainTeal = new() { Fill = Teal, FillBelow = TealEdge },
        Slat = new() { Fill = Colour.FromHex("F2A24A"), FillBelow = Colour.FromHex("D97A26"), Border = 1, BorderColour = Colour.FromHex("A95A16") },
        SlatHandle = new() { Fill = Colour.Clear, Radius = 14, Border = 10, BorderColour = Colour.FromHex("4A5463") },
        SlatPlate = new()
        {
            Fill = Colour.FromHex("8C97A6"),
            FillBelow = Colour.FromHex("5F6978"),
            Radius = 7,
            Shadow = 6,
            ShadowDrop = 3,
            ShadowColour = shade,
        },
        Cloud = new() { Fill = Colour.White, FillBelow = Colour.FromHex("E2EFF8"), Radius = 400 },
        CloudRest = new() { Fill = Colour.FromHex("F4FAFD") },
        ShadeAbove = new() { Fill = Colour.FromHex("0E2A4466"), FillBelow = Colour.FromHex("0E2A4400") },
        ShadeBelow = new() { Fill = Colour.FromHex("0B172800"), FillBelow = Colour.FromHex("0B1728D0") },
        Dot = new() { Radius = 40 },
        SelectionFrame = new() { Fill = Colour.Clear, Radius = 20, Border = 5, BorderColour = GoldRim },
        Slot = new()
        {
            Fill = Colour.FromHex("E9D8B6"),
            FillBelow = Colour.FromHex("F3E6CB"),
            Radius = 18,
            Border = 2.5f,
            BorderColour = Colour.FromHex("CDB78C"),
        },
        SlotOver = new() { Fill = new(1, 1, 1, 0.24f), Radius = 24, Border = 3, BorderColour = new(1, 1, 1, 0.85f) },
        Sign = new() { Radius = 40, Border = 2, BorderColour = Colour.White, Shadow = 4, ShadowDrop = 1.5f, ShadowColour = shade },
        StopAhead = CreateRaisedBox(Grey, GreyBelow, GreyEdge),
        StopReached = CreateRaisedBox(Orange, OrangeBelow, OrangeEdge),
        StopPassed = CreateRaisedBox(Green, GreenBelow, GreenEdge),
        BarTrack = new() { Fill = Track, Radius = 40 },
        DarkTrack = new() { Fill = Colour.FromHex("0B1428B0"), Radius = 40 },
        TabOn = new() { Fill = Teal, FillBelow = TealBelow, Radius = 14, Edge = 4, EdgeColour = TealEdge },
        TabOff = new() { Fill = Quiet, FillBelow = QuietBelow, Radius = 14, Edge = 4, EdgeColour = QuietEdge },
        SideOn = new() { Fill = Teal, FillBelow = TealBelow, Radius = 14 },
        Chip = new() { Fill = Colour.White, Radius = 40, Border = 2, BorderColour = QuietEdge },
        TabLocked = new() { Fill = Colour.FromHex("E4E2DD"), Radius = 14, Edge = 4, EdgeColour = Grey },
        SwitchOn = new() { Fill = GreenBelow, FillBelow = Green, Radius = 40 },
        SwitchOff = new() { Fill = GreyBelow, FillBelow = Grey, Radius = 40 },
        Knob = new() { Fill = Colour.White, FillBelow = Colour.FromHex("EFEBE2"), Radius = 40, Shadow = 6, ShadowDrop = 2, ShadowColour = shade },
        Shine = new() { Fill = new(1, 1, 1, 0.35f), Radius = 40 },
        LevelDisc = CreateRaisedBox(Orange, OrangeBelow, OrangeEdge),
        Field = new() { Fill = Colour.White, Radius = 14, Border = 2, BorderColour = QuietEdge },
        FieldActive = Field with { BorderColour = Blue },
        FieldOff = Field with { Fill = Colour.FromHex("E9E4DA"), BorderColour = Grey },
        ScrollTrack = new() { Fill = Colour.FromHex("00000012"), Radius = 40 },
        ScrollHandle = new() { Fill = Colour.FromHex("B9A27C"), Radius = 40 },
        Option = new() { Fill = Colour.White, Radius = 10 },
        OptionChosen = Option with { Fill = Colour.FromHex("DDF0F2") };

    static BoxStyle CreateRaisedBox(Colour topColour, Colour bottomColour, Colour edgeColour) => new()
    {
        Fill = topColour,
        FillBelow = bottomColour,
        Radius = 40,
        Edge = 4,
        EdgeColour = edgeColour,
        Gloss = 0.22f,
        Shadow = 10,
        ShadowDrop = 3,
        ShadowColour = shade,
    };

    public static BoxStyle CreateBarFill(Colour topColour, Colour bottomColour) =>
        new() { Fill = topColour, FillBelow = bottomColour, Radius = 40, Gloss = 0.28f };

    /// <summary>Returns a style for white text on a coloured background, outlined in the background's edge colour.</summary>
    public static TextStyle TextOnColour(float size, Colour outlineColour, TextAlign align = TextAlign.Centre) => new()
    {
        Size = size,
        MinSize = size * 0.6f,
        Weight = FontWeight.Bold,
        Colour = Colour.White,
        Outline = outlineColour,
        OutlineWidth = 1.6f,
        OutlineDrop = 1.6f,
        Align = align,
    };

    public static readonly TextStyle
        Title = TextOnColour(28, TealEdge, TextAlign.Left) with { Wraps = false },
        Heading = new() { Size = 24, MinSize = 15, Weight = FontWeight.Bold, Colour = Ink },
        Body = new() { Size = 18, Weight = FontWeight.Medium, Colour = Ink },
        Label = new() { Size = 15, MinSize = 11, Weight = FontWeight.SemiBold, Colour = InkSoft },
        Hint = new() { Size = 20, MinSize = 12, Weight = FontWeight.Medium, Colour = Colour.FromHex("A3916F"), Wraps = false },
        Message = new() { Size = 18, Weight = FontWeight.Medium, Colour = Ink, Align = TextAlign.Centre },
        Code = new() { Size = 15, Weight = FontWeight.Medium, Colour = InkSoft, ReadsTags = false },
        Link = new() { Size = 16, MinSize = 11, Weight = FontWeight.Bold, Colour = BlueBelow, Align = TextAlign.Centre, Wraps = false },
        Note = new() { Size = 13, Weight = FontWeight.SemiBold, Colour = InkSoft },
        Number = new() { Size = 24, MinSize = 13, Weight = FontWeight.Bold, Colour = Ink, Wraps = false },
        TintedNumber = Number with { Colour = Colour.White },
        CardName = new() { Size = 15, MinSize = 10, Weight = FontWeight.Bold, Colour = Ink, Align = TextAlign.Centre },
        TextOnPicture = new()
        {
            Size = 19,
            MinSize = 12,
            Weight = FontWeight.Bold,
            Colour = Colour.White,
            Outline = Colour.FromHex("0B1728B0"),
            OutlineWidth = 1.6f,
            Align = TextAlign.Centre,
            Wraps = false,
        },
        TextOnGlass = new() { Size = 18, MinSize = 11, Weight = FontWeight.Bold, Colour = Colour.White, Align = TextAlign.Centre, Wraps = false };

    /// <summary>Returns the tint of a picture button in a state such as "pressed".</summary>
    public static Colour GetTint(ControlState state) => state switch
    {
        ControlState.Over => new(1.05f, 1.05f, 1.05f),
        ControlState.Pressed => new(0.8f, 0.8f, 0.84f),
        ControlState.Off => new(0.6f, 0.6f, 0.64f, 0.7f),
        _ => Colour.White,
    };

    /// <summary>Returns the text style of a link in a state such as "pressed".</summary>
    public static TextStyle GetLinkStyle(ControlState state) => state switch
    {
        ControlState.Over => overLink,
        ControlState.Pressed => pressedLink,
        _ => Link,
    };

    static readonly TextStyle overLink = Link with { Colour = Teal }, pressedLink = Link with { Colour = BlueEdge };

    /// <summary>Returns the box and text style of a button.</summary>
    public static (BoxStyle Box, TextStyle Text) GetButtonStyle(ButtonStyle style)
    {
        var (topColour, bottomColour, edgeColour) = style switch
        {
            ButtonStyle.Buy => (Green, GreenBelow, GreenEdge),
            ButtonStyle.Gems => (VioletAbove, Violet, VioletEdge),
            ButtonStyle.See => (Blue, BlueBelow, BlueEdge),
            ButtonStyle.Go => (Orange, OrangeBelow, OrangeEdge),
            ButtonStyle.Close => (Colour.FromHex("F4685F"), Red, RedEdge),
            ButtonStyle.Dark => (Colour.FromHex("344B75"), Colour.FromHex("22335A"), Colour.FromHex("121C33")),
            ButtonStyle.Disabled => (Grey, GreyBelow, GreyEdge),
            _ => (Quiet, QuietBelow, QuietEdge),
        };
        var box = new BoxStyle
        {
            Fill = topColour,
            FillBelow = bottomColour,
            Radius = 16,
            Edge = 5,
            EdgeColour = edgeColour,
            Gloss = style == ButtonStyle.Secondary ? 0 : 0.26f,
            Shadow = 12,
            ShadowDrop = 4,
            ShadowColour = shade,
        };
        return (box, style == ButtonStyle.Secondary ? Heading with { Size = 20, Align = TextAlign.Centre } : TextOnColour(20, edgeColour));
    }
}

/// <summary>The purpose of a button, which decides its colour.</summary>
public enum ButtonStyle
{
    /// <summary>Actions that are less important, such as "no" or "back". White.</summary>
    Secondary,

    /// <summary>The main action of a page, such as "buy" or "continue". Green.</summary>
    Buy,

    /// <summary>Actions that cost gems. Violet.</summary>
    Gems,

    /// <summary>Shows something else, such as the next item. Blue.</summary>
    See,

    /// <summary>Actions that should stand out beside the main action. Orange.</summary>
    Go,

    /// <summary>Closes a window. Red.</summary>
    Close,

    /// <summary>Buttons over the 3D town. Dark blue.</summary>
    Dark,

    /// <summary>Buttons that can't be pressed now. Grey.</summary>
    Disabled,
}
