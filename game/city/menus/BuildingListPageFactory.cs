namespace Vantor;

/// <summary>Builds pages that list buildings of the city.</summary>
public static class BuildingListPageFactory
{
    const float PageWidth = 1000, PageHeight = 612, PageOffset = -42, ScrollBarWidth = 16;

    /// <summary>Width of a card in a list of buildings.</summary>
    public const float CardWidth = PageWidth - 2 * Theme.SpacingL - ScrollBarWidth;

    /// <summary>Height by which the character in the hint stands out above the hint's background.</summary>
    const float HeadOverlap = 36;

    const float HintHeight = 128, CharacterHeight = HintHeight + HeadOverlap;

    /// <summary>Builds a hint below a short list, in which a character explains how to get more entries. Returns the text of the hint.</summary>
    public static Text AddCharacterHint(this SceneObject list, CharacterType speaker)
    {
        var hint = list.AddChild("hint").PinAt(Anchor.Bottom, size: new(CardWidth - Theme.SpacingL, HintHeight));
        hint.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);

        hint.AddCharacter(speaker, ExpressionType.HAPPY, CharacterHeight, CharacterSize.HALF)
            .PinAt(Anchor.BottomLeft, size: new(CharacterHeight), offset: new(Theme.SpacingS, 0));
        return AddSpeechBalloon(hint);
    }

    /// <summary>Adds a balloon that fills the space to the right of the character. Returns its text.</summary>
    static Text AddSpeechBalloon(SceneObject hint)
    {
        var balloon = hint.AddChild("bubble").FillParent();
        balloon.Rect!.OffsetMin = new(CharacterHeight + Theme.SpacingL, Theme.SpacingM);
        balloon.Rect.OffsetMax = new(-Theme.SpacingXL, -Theme.SpacingM);
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Card with { CornerRadius = 24 });

        var text = balloon.AddEmptyText(Theme.Message with { FontSize = 20, MinFontSize = 14 });
        text.FillParent(Theme.SpacingM);
        return text;
    }

    /// <summary>Shows the hint in the middle of the space that the rows leave free, or hides it if there isn't enough space.</summary>
    public static void ShowHintBelowRows(this Text hintText, int rowCount, float rowHeight)
    {
        var speechBalloon = hintText.Object.Parent!;
        var hint = speechBalloon.Parent!;
        var list = hint.Parent!;

        // the head of the character needs additional space above the hint
        var freeHeight = list.Rect!.Size.Y - rowCount * rowHeight - HintHeight - HeadOverlap;
        hint.SetActive(freeHeight >= 0);

        var distanceFromBottom = freeHeight / 2;
        hint.Rect!.AnchoredPosition = new(0, distanceFromBottom);
    }

    /// <summary>Builds a page with a title and a close button. A tap outside its panel also closes it.</summary>
    /// <param name="buildContent">Adds the content to the column below the title.</param>
    public static UIPage AddListPage(this SceneObject parent, LocalizedText title, Action<SceneObject> buildContent)
    {
        var window = parent.AddChild("window").FillParent();
        window.AddChild("veil").FillParent().AddBackground(Theme.DarkOverlay);
        BuildingMenuPartFactory.AddInvisibleCloseButton(window, HelperCity.GoToCityPage);
        var panel = window.AddPanel("", body =>
        {
            var layout = body.Get<ColumnLayout>()!;
            layout.Spacing = Theme.SpacingS;
            layout.Padding = new Insets(Theme.SpacingL, Theme.SpacingS, Theme.SpacingL, Theme.SpacingM);
            buildContent(body);
        }, PageWidth, PageHeight, close: HelperCity.GoToCityPage);
        panel.Rect!.AnchoredPosition = new(0, PageOffset);
        // AddPanel takes no title that changes with the language, so it is set here
        CityPanelFactory.GetPanelTitleLabel(panel).Localize(title);

        var transition = parent.AddWindowTransition(window, panel, isPanelOpaque: true).AddWindowSounds();
        return parent.Add<UIPage>(page => page.transitions = [transition]);
    }
}
