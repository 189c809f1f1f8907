namespace Vantor.UI;

partial class MissionController
{
    const float CharacterHeight = 420, SheetWidth = 452, SheetHeight = 266, PostcardWidth = 250, ColumnWidth = 310;

    /// <summary>The distance of the sheets and speech balloons from the left edge of the page, where the character stands.</summary>
    const float SheetX = 318;

    static readonly BoxStyle speechBalloonStyle = Theme.Card with { CornerRadius = 22, EdgeHeight = 0 };

    public static UIPage Build(SceneObject parent)
    {
        var root = parent.AddChild("missions").FillParent();
        var page = root.Add<UIPage>();
        root.Add<MissionController>(controller =>
        {
            // the page shows one of these two parts
            controller.missionTransition = controller.BuildMissionPart(root);
            controller.noMissionTransition = controller.BuildNoMissionPart(root);

            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(controller.OnEnterPage);
            page.onExitPage.Add(controller.OnClosePage);
        });
        return page;
    }

    /// <summary>Builds the part that is shown while the player has a mission: its character, its sheet, and its chapter.</summary>
    StaggeredTransition BuildMissionPart(SceneObject root)
    {
        var part = root.AddChild("mission").FillParent();
        missionCharacter = BuildCharacter(part);
        contextMissionText = BuildSpeechBalloon(part, y: 4);
        BuildSheets(part);
        BuildChapterColumn(part);
        return part.AddStaggeredTransition();
    }

    /// <summary>Builds the part that is shown while the player has no mission: the next chapter and its required level.</summary>
    StaggeredTransition BuildNoMissionPart(SceneObject root)
    {
        // positions below the upper edge of the page
        const float balloonY = -84, levelCardY = -200;
        var part = root.AddChild("no mission").FillParent();
        nextChapterCharacter = BuildCharacter(part);
        noMissionText = BuildSpeechBalloon(part, balloonY);

        var levelCardSize = new Vector2(SheetWidth, 100);
        requiredLevelCard = RequiredLevelCard.Build(part, levelCardSize);
        requiredLevelCard.PinAt(Anchor.TopLeft, size: levelCardSize, offset: new(SheetX, levelCardY));

        var column = AddRightColumn(part);
        missionNextChapterUI = AddPostcard(column, width: 306);
        AddAllChaptersButton(column);
        return part.AddStaggeredTransition();
    }

    /// <summary>Adds a character at the left edge of the page. The picture stays empty until FillMission chooses the character.</summary>
    static UICharacter BuildCharacter(SceneObject parent)
    {
        // the picture extends a little beyond the left and the lower edge of the page
        var place = parent.AddChild("character").PinAt(Anchor.BottomLeft, size: new(CharacterHeight), offset: new(-62, -26));
        var body = place.AddChild("body").PinAt(Anchor.Bottom, size: new(CharacterHeight));
        body.Add<IdleMovement>();

        var character = body.AddCharacter(CharacterType.NONE, size: CharacterHeight, framing: CharacterSize.HALF);
        character.onAwake = false;
        character.Object.Add<CachedUiLayer>();
        return character.PinAt(Anchor.Bottom, size: new(CharacterHeight));
    }

    /// <param name="y">The position of the balloon above (positive) or below (negative) the upper edge of the page.</param>
    static Text BuildSpeechBalloon(SceneObject parent, float y)
    {
        var balloon = parent.AddChild("speech").PinAt(Anchor.TopLeft, size: new(SheetWidth, 80), offset: new(SheetX, y));
        balloon.Add<CachedUiLayer>();
        balloon.AddBackground(speechBalloonStyle);

        // a tilted square, half of which is covered by the balloon, points at the character
        var tip = balloon.AddChild("tip").PinAt(Anchor.Left, size: new(22), offset: new(-8, -6));
        tip.AddBackground(speechBalloonStyle with { CornerRadius = 4, ShadowWidth = 0 });
        tip.LocalEulerAngles = new(0, 0, 45);

        var text = balloon.AddEmptyText(Theme.Body with { FontSize = 19, MinFontSize = 13, Weight = FontWeight.SemiBold });
        text.FillParent(14);
        return text;
    }

    /// <summary>Builds the sheet of the current mission, and behind it those of the next two missions.</summary>
    void BuildSheets(SceneObject parent)
    {
        var stack = parent.AddChild("sheets").PinAt(Anchor.TopLeft, size: new(SheetWidth, 330), offset: new(SheetX, -90));
        nextMissionTexts = BuildNextSheets(stack);

        var sheetSize = new Vector2(SheetWidth, SheetHeight);
        missionSheet = stack.AddPaperSheet(sheetSize, tiltDegrees: -0.8f).PinAt(Anchor.Top, size: sheetSize);
        var padding = new Insets(Left: 20, Top: 18, Right: 20, Bottom: 14);
        var column = missionSheet.AddColumn(spacing: Theme.SpacingXS, padding: padding, name: "content").FillParent();
        sheetContent = column.Add<CanvasGroup>();
        column.AddRow(AddDescription).CentreChildrenVertically();
        missionBar = column.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        missionBar.text!.Style = Theme.CreateTextOnColour(16, Theme.DarkBrown) with { Wraps = false };
        AddRewards(column);
        column.AddRow(AddMissionButtons, name: "buttons").ShareWidthAmongChildren();
        BuildDoneStamp();
    }

    /// <summary>Builds the stamp on the mission's sheet. It is hidden until the player collects the reward.</summary>
    void BuildDoneStamp()
    {
        var stampSize = new Vector2(190, 92);
        doneStamp = missionSheet.AddDoneStamp(stampSize, fontSize: 38);
        doneStamp.PinAt(Anchor.Centre, size: stampSize, offset: new(90, 30));
    }

    void AddRewards(SceneObject column)
    {
        var rewardsArea = column.AddChild("rewards").SetSize(height: 74);

        // the rewards are scaled down, so that they fit into the low area
        rewardsView = rewardsArea.AddRewardsGrid();
        rewardsView.PinAt(Anchor.Centre, size: new(SheetWidth, 92));
        rewardsView.Object.LocalScale = new(0.78f);
    }

    /// <summary>Adds the text of the mission, and the mark of a hard mission.</summary>
    void AddDescription(SceneObject row)
    {
        descriptionText = row.AddEmptyText(Theme.Heading with { FontSize = 23, MinFontSize = 15 });
        descriptionText.Object.SetSize(height: 56, grow: 1);
        hardTag = row.AddChild("hard").SetSize(64, 26);
        hardTag.AddBackground(Theme.Badge with { BorderWidth = 0, CornerRadius = 8 });
        hardTag.AddText(new LocalizedText(TextTables.HubTasks, "hard"), Theme.TextOnGlass with { FontSize = 14 }).FillParent(4);
    }

    void AddMissionButtons(SceneObject row)
    {
        goButton = row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "go"), GoToMission, height: 54).PressOnEnterKey();

        // the mission tutorial points at this button in its step "Go there"
        TutorialReferencesController.AddTo(goButton.Object, TutorialStageType.Mission, "Go there");
        collectButton = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.HubTasks, "collect"), Collect, height: 54).PressOnEnterKey();
        AddCollectAdButton(row);
    }

    /// <summary>Adds the button that first shows an ad, and then collects a larger reward. Its text says by which factor.</summary>
    void AddCollectAdButton(SceneObject row)
    {
        var rewardFactor = GameData.EconomySettings.missionRewardMultiplier?.adMultiplier;
        var text = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Missions, "collect_ad_button"), rewardFactor);
        collectAdButton = row.AddAdButton(label: "", AdLocationIds.MissionReward, width: 200);
        collectAdButton.FillAdButton(CollectWithAD, AdLocationIds.MissionReward, text);
    }

    /// <summary>Builds the pale sheets of the next two missions. Only their lower ends are visible below the sheet of the current mission.</summary>
    /// <returns>The texts that describe the two missions.</returns>
    static Text[] BuildNextSheets(SceneObject stack) =>
    [
        BuildNextSheet(stack, "next 1", width: SheetWidth - 30, visibleHeight: 38, x: 6, tiltDegrees: 1.2f),
        BuildNextSheet(stack, "next 2", width: SheetWidth - 56, visibleHeight: 70, x: -4, tiltDegrees: -1),
    ];

    /// <param name="visibleHeight">How far the sheet extends below the sheet of the current mission.</param>
    static Text BuildNextSheet(SceneObject stack, string name, float width, float visibleHeight, float x, float tiltDegrees)
    {
        const float height = 120;
        var sheetSize = new Vector2(width, height);
        var sheet = stack.AddPaperSheet(sheetSize, tiltDegrees, name);

        // the upper part of this sheet is hidden behind the sheet of the current mission
        var hiddenHeight = height - visibleHeight;
        var distanceFromTop = SheetHeight - hiddenHeight;
        sheet.PinAt(Anchor.Top, size: sheetSize, offset: new(x, -distanceFromTop));

        // draws this sheet behind those that were added before
        sheet.SetAsFirstSibling();
        sheet.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0.78f;
            group.CatchesTouches = false;
        });

        var text = sheet.AddEmptyText(Theme.Label with { FontSize = 16, Align = TextAlign.Centre, Wraps = false });
        text.PinAt(Anchor.Bottom, size: new(SheetWidth - 100, 26), offset: new(0, 8));
        return text;
    }

    /// <summary>Builds the postcard of the current chapter, the progress bar of its missions, and the button that leads to all chapters.</summary>
    void BuildChapterColumn(SceneObject parent)
    {
        var column = AddRightColumn(parent);
        missionChapterUI = AddPostcard(column, PostcardWidth);

        // the progress bar has a mark for each mission, and highlights that of the current one
        var progressArea = column.AddChild("progress").SetSize(300, 56);
        trail = progressArea.AddProgressBarWithMarks();
        trail.highlightsNextMark = true;
        trail.PinAt(Anchor.Centre, size: new(300, 46));

        AddAllChaptersButton(column);
    }

    /// <summary>Adds the column at the right edge of the page, which shows a chapter.</summary>
    static SceneObject AddRightColumn(SceneObject parent)
    {
        var column = parent.AddColumn(spacing: Theme.SpacingXS, name: "chapter");
        column.PinAt(Anchor.TopRight, size: new(ColumnWidth, 436), offset: new(-6, 2));
        column.AlignChildren(Anchor.Top);
        return column;
    }

    /// <summary>Adds the number and the name of a chapter, and below them its postcard.</summary>
    static UIMissionChapter AddPostcard(SceneObject column, float width)
    {
        var textStyle = Theme.CreateTextOnColour(17, Colour.FromHex("6B4526")) with { Wraps = false };
        var chapterNumber = column.AddEmptyText(textStyle);
        chapterNumber.Object.SetSize(ColumnWidth, 24);
        var chapterName = column.AddEmptyText(textStyle with { FontSize = 27, MinFontSize = 17 });
        chapterName.Object.SetSize(ColumnWidth, 36);

        var postcard = column.AddMissionChapterPostcard(width, chapterNumber, chapterName);
        postcard.Object.LocalEulerAngles = new(0, 0, 2);
        return postcard;
    }

    static void AddAllChaptersButton(SceneObject column) =>
        column.AddActionButton(ButtonStyle.Navigation, new LocalizedText(TextTables.HubTasks, "all_chapters"),
            static () => Send(new TriggerOpenPopup(MissionChaptersPageView.PageName, closeCurrentOpenPopup: true)), width: 250, height: 50);
}
