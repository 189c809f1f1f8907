namespace Vantor.UI.Kit;

/// <summary>The colours, sizes and text styles that all screens share, and the styles of their buttons and panels.</summary>
public static class Theme
{
    public const float SpacingXS = 8, SpacingS = 12, SpacingM = 16, SpacingL = 24, SpacingXL = 32;

    /// <summary>Minimum height of everything that can be touched.</summary>
    public const float MinTouchSize = 44;

    public const float ButtonHeight = 60;

    /// <summary>Distance from the edge of a list within which the shadows and badges of its cards stay visible.</summary>
    public const float CardOverhang = 12;

    static readonly Colour shadowColour = new(0.16f, 0.11f, 0.05f, 0.26f);

    public static readonly Colour
        DarkBrown = Colour.FromHex("3A2E22"),
        MutedBrown = Colour.FromHex("775F41"),
        Paper = Colour.FromHex("FFFBF2"),
        PaperBottom = Colour.FromHex("F7EAD0"),
        PaperEdge = Colour.FromHex("DCC69C"),
        Teal = Colour.FromHex("2F8F9D"),
        TealBottom = Colour.FromHex("247784"),
        TealEdge = Colour.FromHex("185560"),
        DarkGlass = Colour.FromHex("182642D9"),
        TrackColour = Colour.FromHex("E2D3B3"),
        ShadedWhite = Colour.FromHex("E4E4E4"),
        Red = Colour.FromHex("E8453C"),
        RedEdge = Colour.FromHex("A82A24"),
        WarningRed = Colour.FromHex("A8132B"),
        Green = Colour.FromHex("6BD089"),
        GreenBottom = Colour.FromHex("36A45C"),
        GreenEdge = Colour.FromHex("227043"),
        Blue = Colour.FromHex("4FB3E8"),
        BlueBottom = Colour.FromHex("2C86C4"),
        BlueEdge = Colour.FromHex("1D5C8C"),
        // a light blue on which dark text is readable
        Sky = Colour.FromHex("A5DCF7"),
        SkyBottom = Colour.FromHex("6FC0EA"),
        Orange = Colour.FromHex("FFB545"),
        OrangeBottom = Colour.FromHex("F08A24"),
        OrangeEdge = Colour.FromHex("B15F10"),
        Grey = Colour.FromHex("C9CCD1"),
        GreyBottom = Colour.FromHex("A4A9B1"),
        GreyEdge = Colour.FromHex("7B818B"),
        DisabledTextColour = Colour.FromHex("383E48"),
        DisabledTextOutline = Colour.FromHex("DDE0E4"),
        Neutral = Colour.FromHex("FFFFFF"),
        NeutralBottom = Colour.FromHex("F3EAD8"),
        NeutralEdge = Colour.FromHex("D5C3A0"),
        SelectedColour = Colour.FromHex("A8D8F5"),
        ExperienceColour = Colour.FromHex("6FD3FA"),
        ExperienceBottom = Colour.FromHex("38A9E4"),
        GainColour = Colour.FromHex("43C973"),
        LossColour = Colour.FromHex("FF6257"),
        Violet = Colour.FromHex("8455D6"),
        VioletTop = Colour.FromHex("A982F2"),
        VioletEdge = Colour.FromHex("512E94"),
        Brown = Colour.FromHex("8C6239"),
        Gold = Colour.FromHex("E59A12"),

        // colour of the frame around a selected object, and around the player's own place in a ranking
        GoldFrame = Colour.FromHex("FFC93C"),

        // colour of the light that shines behind rewards
        GoldLight = Colour.FromHex("FFE27A"),

        // tint for items that the player hasn't found yet: only their dark outline is visible
        UndiscoveredTint = new(0, 0, 0, 0.66f);

    public static readonly BoxStyle
        Panel = new()
        {
            FillColour = Paper,
            GradientBottomColour = PaperBottom,
            CornerRadius = 26,
            EdgeHeight = 6,
            EdgeColour = PaperEdge,
            ShadowWidth = 34,
            ShadowOffset = 12,
            ShadowColour = new(0.06f, 0.09f, 0.16f, 0.42f),
        },
        PanelShadow = Panel with { FillColour = Colour.Transparent, GradientBottomColour = null, EdgeHeight = 0 },
        PanelBackground = Panel with { RoundsBottomOnly = true, ShadowWidth = 0 },
        PanelTitleBar = new() { FillColour = Teal, GradientBottomColour = TealBottom, CornerRadius = 26, RoundsTopOnly = true },
        Card = new()
        {
            FillColour = Colour.White,
            GradientBottomColour = Colour.FromHex("FBF6EC"),
            CornerRadius = 16,
            EdgeHeight = 5,
            EdgeColour = NeutralEdge,
            ShadowWidth = 10,
            ShadowOffset = 4,
            ShadowColour = shadowColour,
        },
        DisabledCard = Card with
        {
            FillColour = Colour.FromHex("EDEBE6"),
            GradientBottomColour = Colour.FromHex("E2DFD8"),
            BorderWidth = 2,
            BorderColour = Grey,
            EdgeColour = GreyBottom,
        },
        DisabledWindow = new()
        {
            FillColour = Colour.FromHex("D9D7D2"),
            GradientBottomColour = Colour.FromHex("C6C5C2"),
            CornerRadius = 11,
            GlossStrength = 0.15f,
        },
        SunkenArea = new()
        {
            FillColour = Colour.FromHex("EFE0C2"),
            GradientBottomColour = Colour.FromHex("F5EAD3"),
            CornerRadius = 16,
            BorderWidth = 1.5f,
            BorderColour = Colour.FromHex("DFCBA2"),
        },
        Pill = new() { FillColour = DarkGlass, CornerRadius = 40 },
        Tooltip = new() { FillColour = DarkGlass.WithAlpha(0.96f), CornerRadius = 14, ShadowWidth = 10, ShadowOffset = 3, ShadowColour = shadowColour },
        Badge = new()
        {
            FillColour = Red,
            CornerRadius = 40,
            BorderWidth = 2,
            BorderColour = Colour.White,
            ShadowWidth = 5,
            ShadowOffset = 2,
            ShadowColour = shadowColour,
        },
        DarkOverlay = new() { FillColour = Colour.FromHex("101B2E99") },

        /// <summary>Covers a busy 3D room, so that texts without a panel are easy to read in front of it.</summary>
        VeryDarkOverlay = new() { FillColour = Colour.FromHex("101B2EC4") },
        MediumOverlay = new() { FillColour = Colour.FromHex("101B2E6B") },
        NightBackground = new() { FillColour = Colour.FromHex("152440EE"), GradientBottomColour = Colour.FromHex("0C1526F2") },
        Transparent = new() { FillColour = Colour.Transparent, CornerRadius = 12 },
        SkyBackground = new() { FillColour = Colour.FromHex("6CC3DF"), GradientBottomColour = Colour.FromHex("DDF3EE"), CornerRadius = 18 },
        Halo = new() { FillColour = Colour.White.WithAlpha(0.2f), CornerRadius = 400 },
        Disc = new() { FillColour = Colour.FromHex("DDF0F2"), GradientBottomColour = Colour.FromHex("C9E6EA"), CornerRadius = 200 },
        ActiveDisc = new() { FillColour = Blue, GradientBottomColour = BlueBottom, CornerRadius = 200 },
        DisabledDisc = new() { FillColour = Grey, GradientBottomColour = GreyBottom, CornerRadius = 200 },
        LightOverlay = new() { FillColour = Colour.FromHex("101B2E59") },
        CurtainNight = new() { FillColour = Colour.FromHex("1D2B45"), GradientBottomColour = Colour.FromHex("121B2E") },
        CurtainTeal = new() { FillColour = Teal, GradientBottomColour = TealEdge },
        Slat = new()
        {
            FillColour = Colour.FromHex("F2A24A"),
            GradientBottomColour = Colour.FromHex("D97A26"),
            BorderWidth = 1,
            BorderColour = Colour.FromHex("A95A16"),
        },
        SlatHandle = new() { FillColour = Colour.Transparent, CornerRadius = 14, BorderWidth = 10, BorderColour = Colour.FromHex("4A5463") },
        SlatPlate = new()
        {
            FillColour = Colour.FromHex("8C97A6"),
            GradientBottomColour = Colour.FromHex("5F6978"),
            CornerRadius = 7,
            ShadowWidth = 6,
            ShadowOffset = 3,
            ShadowColour = shadowColour,
        },
        Cloud = new() { FillColour = Colour.White, GradientBottomColour = Colour.FromHex("E2EFF8"), CornerRadius = 400 },
        CloudBackground = new() { FillColour = Colour.FromHex("F4FAFD") },
        TopShade = new() { FillColour = Colour.FromHex("0E2A4466"), GradientBottomColour = Colour.FromHex("0E2A4400") },
        BottomShade = new() { FillColour = Colour.FromHex("0B172800"), GradientBottomColour = Colour.FromHex("0B1728D0") },
        Dot = new() { CornerRadius = 40 },
        SelectionFrame = new() { FillColour = Colour.Transparent, CornerRadius = 20, BorderWidth = 5, BorderColour = GoldFrame },
        Slot = new()
        {
            FillColour = Colour.FromHex("E9D8B6"),
            GradientBottomColour = Colour.FromHex("F3E6CB"),
            CornerRadius = 18,
            BorderWidth = 2.5f,
            BorderColour = Colour.FromHex("CDB78C"),
        },
        HoveredSlot = new() { FillColour = new(1, 1, 1, 0.24f), CornerRadius = 24, BorderWidth = 3, BorderColour = new(1, 1, 1, 0.85f) },
        RoundSign = new()
        {
            CornerRadius = 40,
            BorderWidth = 2,
            BorderColour = Colour.White,
            ShadowWidth = 4,
            ShadowOffset = 1.5f,
            ShadowColour = shadowColour,
        },
        GreySign = CreateRaisedBox(Grey, GreyBottom, GreyEdge),
        OrangeSign = CreateRaisedBox(Orange, OrangeBottom, OrangeEdge),
        GreenSign = CreateRaisedBox(Green, GreenBottom, GreenEdge),
        BarTrack = new() { FillColour = TrackColour, CornerRadius = 40 },
        DarkTrack = new() { FillColour = Colour.FromHex("0B1428B0"), CornerRadius = 40 },
        SelectedTab = new() { FillColour = Teal, GradientBottomColour = TealBottom, CornerRadius = 14, EdgeHeight = 4, EdgeColour = TealEdge },
        UnselectedTab = new() { FillColour = Neutral, GradientBottomColour = NeutralBottom, CornerRadius = 14, EdgeHeight = 4, EdgeColour = NeutralEdge },
        SelectedSideButton = new() { FillColour = Teal, GradientBottomColour = TealBottom, CornerRadius = 14 },
        Chip = new() { FillColour = Colour.White, CornerRadius = 40, BorderWidth = 2, BorderColour = NeutralEdge },
        LockedTab = new() { FillColour = Colour.FromHex("E4E2DD"), CornerRadius = 14, EdgeHeight = 4, EdgeColour = Grey },
        SwitchOn = new() { FillColour = GreenBottom, GradientBottomColour = Green, CornerRadius = 40 },
        SwitchOff = new() { FillColour = GreyBottom, GradientBottomColour = Grey, CornerRadius = 40 },
        Knob = new()
        {
            FillColour = Colour.White,
            GradientBottomColour = Colour.FromHex("EFEBE2"),
            CornerRadius = 40,
            ShadowWidth = 6,
            ShadowOffset = 2,
            ShadowColour = shadowColour,
        },
        Shine = new() { FillColour = new(1, 1, 1, 0.35f), CornerRadius = 40 },
        LevelDisc = CreateRaisedBox(Orange, OrangeBottom, OrangeEdge),
        Field = new() { FillColour = Colour.White, CornerRadius = 14, BorderWidth = 2, BorderColour = NeutralEdge },
        ActiveField = Field with { BorderColour = Blue },
        DisabledField = Field with { FillColour = Colour.FromHex("E9E4DA"), BorderColour = Grey },
        ScrollTrack = new() { FillColour = Colour.FromHex("00000012"), CornerRadius = 40 },
        ScrollHandle = new() { FillColour = Colour.FromHex("B9A27C"), CornerRadius = 40 },
        DropdownOption = new() { FillColour = Colour.White, CornerRadius = 10 },
        SelectedOption = DropdownOption with { FillColour = Colour.FromHex("DDF0F2") };

    static BoxStyle CreateRaisedBox(Colour topColour, Colour bottomColour, Colour edgeColour) => new()
    {
        FillColour = topColour,
        GradientBottomColour = bottomColour,
        CornerRadius = 40,
        EdgeHeight = 4,
        EdgeColour = edgeColour,
        GlossStrength = 0.22f,
        ShadowWidth = 10,
        ShadowOffset = 3,
        ShadowColour = shadowColour,
    };

    public static BoxStyle CreateBarFill(Colour topColour, Colour bottomColour) =>
        new() { FillColour = topColour, GradientBottomColour = bottomColour, CornerRadius = 40, GlossStrength = 0.28f };

    /// <summary>Returns a style for white text on a coloured background, outlined in the background's edge colour.</summary>
    public static TextStyle CreateTextOnColour(float size, Colour outlineColour, TextAlign align = TextAlign.Centre) => new()
    {
        FontSize = size,
        MinFontSize = size * 0.6f,
        Weight = FontWeight.Bold,
        Colour = Colour.White,
        OutlineColour = outlineColour,
        OutlineWidth = 1.6f,
        OutlineDrop = 1.6f,
        Align = align,
    };

    public static readonly TextStyle
        Title = CreateTextOnColour(28, TealEdge, TextAlign.Left) with { Wraps = false },
        Heading = new() { FontSize = 24, MinFontSize = 15, Weight = FontWeight.Bold, Colour = DarkBrown },
        Body = new() { FontSize = 18, Weight = FontWeight.Medium, Colour = DarkBrown },
        Label = new() { FontSize = 15, MinFontSize = 11, Weight = FontWeight.SemiBold, Colour = MutedBrown },
        Hint = new() { FontSize = 20, MinFontSize = 12, Weight = FontWeight.Medium, Colour = Colour.FromHex("A3916F"), Wraps = false },
        Message = new() { FontSize = 18, Weight = FontWeight.Medium, Colour = DarkBrown, Align = TextAlign.Centre },
        Code = new() { FontSize = 15, Weight = FontWeight.Medium, Colour = MutedBrown, ReadsTags = false },
        Link = new() { FontSize = 16, MinFontSize = 11, Weight = FontWeight.Bold, Colour = BlueBottom, Align = TextAlign.Centre, Wraps = false },
        Note = new() { FontSize = 13, Weight = FontWeight.SemiBold, Colour = MutedBrown },
        Number = new() { FontSize = 24, MinFontSize = 13, Weight = FontWeight.Bold, Colour = DarkBrown, Wraps = false },
        TintedNumber = Number with { Colour = Colour.White },
        CardName = new() { FontSize = 15, MinFontSize = 10, Weight = FontWeight.Bold, Colour = DarkBrown, Align = TextAlign.Centre },
        TextOnPicture = new()
        {
            FontSize = 19,
            MinFontSize = 12,
            Weight = FontWeight.Bold,
            Colour = Colour.White,
            OutlineColour = Colour.FromHex("0B1728B0"),
            OutlineWidth = 1.6f,
            Align = TextAlign.Centre,
            Wraps = false,
        },
        TextOnGlass = new() { FontSize = 18, MinFontSize = 11, Weight = FontWeight.Bold, Colour = Colour.White, Align = TextAlign.Centre, Wraps = false };

    /// <summary>Returns the tint of a picture button in a state such as "pressed".</summary>
    public static Colour GetPictureButtonTint(ControlState state) => state switch
    {
        ControlState.Hovered => new(1.05f, 1.05f, 1.05f),
        ControlState.Pressed => new(0.8f, 0.8f, 0.84f),
        ControlState.Disabled => new(0.7f, 0.7f, 0.74f),
        _ => Colour.White,
    };

    /// <summary>Returns the text style of a link in a state such as "pressed".</summary>
    public static TextStyle GetLinkStyle(ControlState state) => state switch
    {
        ControlState.Hovered => hoveredLink,
        ControlState.Pressed => pressedLink,
        _ => Link,
    };

    static readonly TextStyle hoveredLink = Link with { Colour = Teal }, pressedLink = Link with { Colour = BlueEdge };

    /// <summary>Returns the styles of a button's background and text.</summary>
    public static (BoxStyle Box, TextStyle Text) GetButtonStyle(ButtonStyle style)
    {
        var (topColour, bottomColour, edgeColour) = style switch
        {
            ButtonStyle.Primary => (Green, GreenBottom, GreenEdge),
            ButtonStyle.Gems => (VioletTop, Violet, VioletEdge),
            ButtonStyle.Navigation => (Blue, BlueBottom, BlueEdge),
            ButtonStyle.Accent => (Orange, OrangeBottom, OrangeEdge),
            ButtonStyle.Close => (Colour.FromHex("F4685F"), Red, RedEdge),
            ButtonStyle.Dark => (Colour.FromHex("344B75"), Colour.FromHex("22335A"), Colour.FromHex("121C33")),
            ButtonStyle.Disabled => (Grey, GreyBottom, GreyEdge),
            _ => (Neutral, NeutralBottom, NeutralEdge),
        };
        var box = new BoxStyle
        {
            FillColour = topColour,
            GradientBottomColour = bottomColour,
            CornerRadius = 16,
            EdgeHeight = 5,
            EdgeColour = edgeColour,
            GlossStrength = style == ButtonStyle.Secondary ? 0 : 0.26f,
            ShadowWidth = 12,
            ShadowOffset = 4,
            ShadowColour = shadowColour,
        };

        // only the secondary buttons are white, and need a dark text
        var text = style == ButtonStyle.Secondary ? Heading with { FontSize = 20, Align = TextAlign.Centre } : CreateTextOnColour(20, edgeColour);
        return (box, text);
    }
}

/// <summary>The purpose of a button, which decides its colour.</summary>
public enum ButtonStyle
{
    /// <summary>Actions that are less important, such as "no" or "back". White.</summary>
    Secondary,

    /// <summary>The main action of a page, such as "buy" or "continue". Green.</summary>
    Primary,

    /// <summary>Actions that cost gems. Violet.</summary>
    Gems,

    /// <summary>Buttons that show something else, such as the next item. Blue.</summary>
    Navigation,

    /// <summary>Actions that should stand out beside the main action. Orange.</summary>
    Accent,

    /// <summary>Buttons that close a window. Red.</summary>
    Close,

    /// <summary>Buttons over the 3D town. Dark blue.</summary>
    Dark,

    /// <summary>Buttons that look disabled. Grey.</summary>
    Disabled,
}
