namespace Vantor.UI;

partial class MissionController
{
    const float CharacterHeight = 420, SheetWidth = 452, SheetHeight = 266, NextSheetOffset = 32, PostcardWidth = 250, ColumnWidth = 310;

    /// <summary>The distance of the sheets and speech bubbles from the left edge of the page, where the character stands.</summary>
    const float SheetX = 318;

    static readonly BoxStyle speechBubbleStyle = Theme.Card with { CornerRadius = 22, EdgeHeight = 0 };

    public static UIPage Build(SceneObject parent)
    {
        var root = parent.AddChild("missions").FillParent();
        var page = root.Add<UIPage>();
        root.Add<MissionController>(controller =>
        {
            var missionPart = root.AddChild("mission").FillParent();
            controller.BuildMissionCharacter(missionPart);
            controller.BuildSheet(missionPart);
            controller.BuildChapterColumn(missionPart);
            controller.missionTransition = missionPart.AddStaggeredTransition();

            var noMissionPart = root.AddChild("no mission").FillParent();
            controller.BuildNoMission(noMissionPart);
            controller.noMissionTransition = noMissionPart.AddStaggeredTransition();

            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(controller.OnEnterPage);
            page.onExitPage.Add(controller.OnClosePage);
        });
        return page;
    }

    /// <summary>Builds the character who gives the player the mission, at the left edge of the page and in the same size as in dialogs.</summary>
    void BuildMissionCharacter(SceneObject parent)
    {
        missionCharacter = BuildCharacter(parent);
        contextMissionText = BuildSpeechBubble(parent, y: 4);
    }

    static UICharacter BuildCharacter(SceneObject parent)
    {
        var character = parent.AddCharacter(CharacterType.NONE, size: CharacterHeight, framing: CharacterSize.HALF);

        // the picture extends a little beyond the left and the lower edge of the page
        character.PinAt(Anchor.BottomLeft, size: new(CharacterHeight), offset: new(-62, -26));

        // the picture is empty until FillMission chooses a character
        character.onAwake = false;
        return character;
    }

    static Text BuildSpeechBubble(SceneObject parent, float y)
    {
        var bubble = parent.AddChild("speech").PinAt(Anchor.TopLeft, size: new(SheetWidth, 80), offset: new(SheetX, y));
        bubble.Add<CachedUiLayer>();
        bubble.AddBackground(speechBubbleStyle);

        // a tilted square, half of which is covered by the bubble, points at the character
        var tip = bubble.AddChild("tip").PinAt(Anchor.Left, size: new(22), offset: new(-8, -6));
        tip.AddBackground(speechBubbleStyle with { CornerRadius = 4, ShadowWidth = 0 });
        tip.LocalEulerAngles = new(0, 0, 45);

        var text = bubble.AddEmptyText(Theme.Body with { FontSize = 19, MinFontSize = 13, Weight = FontWeight.SemiBold });
        text.FillParent(14);
        return text;
    }

    /// <summary>Builds the sheet of the current mission, and behind it those of the next two missions.</summary>
    void BuildSheet(SceneObject parent)
    {
        var stack = parent.AddChild("sheets").PinAt(Anchor.TopLeft, size: new(SheetWidth, 330), offset: new(SheetX, -90));
        nextMissionTexts = [BuildNextSheet(stack, index: 0), BuildNextSheet(stack, index: 1)];

        missionSheet = stack.AddPaperSheet(new(SheetWidth, SheetHeight), tiltDegrees: -0.8f);
        missionSheet.PinAt(Anchor.Top, size: new(SheetWidth, SheetHeight));
        var column = missionSheet.AddColumn(spacing: Theme.SpacingXS, padding: new Insets(20, 18, 20, 14), name: "content").FillParent();
        column.AddRow(AddDescription).CentreChildrenVertically();
        missionBar = column.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        AddRewards(column);
        column.AddRow(AddMissionButtons, name: "buttons").ShareWidthAmongChildren();

        // this stamp is hidden until the player collects the reward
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
        TutorialReferencesController.AddTo(goButton.Object, TutorialStageType.Mission, "Go there");
        collectButton = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.HubTasks, "collect"), Collect, height: 54).PressOnEnterKey();

        // this button shows an ad first, and then collects a reward that is larger by the factor in the button's text
        var rewardFactor = GameData.EconomySettings.missionRewardMultiplier?.adMultiplier;
        var adButtonText = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Missions, "collect_ad_button"), rewardFactor);
        collectAdButton = row.AddAdButton(label: "", AdLocationIds.MissionReward, width: 200);
        collectAdButton.FillAdButton(CollectWithAD, AdLocationIds.MissionReward, adButtonText);
    }

    /// <summary>Builds the pale sheet of a later mission, behind the sheets of the missions before it. Only its lower end is visible.</summary>
    /// <param name="index">0 for the mission that follows the current one, 1 for the one after it.</param>
    /// <returns>The text that describes the mission.</returns>
    static Text BuildNextSheet(SceneObject stack, int index)
    {
        // the sheet of the current mission covers this part of the first sheet
        const float Height = 120, CoveredHeight = 82;
        const float TopOfFirstSheet = SheetHeight - CoveredHeight;

        // the second sheet is narrower and lower
        var size = new Vector2(SheetWidth - 30 - 26 * index, Height);
        var top = TopOfFirstSheet + NextSheetOffset * index;

        // the two sheets are tilted and displaced in opposite directions
        var isFirst = index == 0;
        var tiltDegrees = isFirst ? 1.2f : -1;
        var x = isFirst ? 6 : -4;
        var sheet = stack.AddPaperSheet(size, tiltDegrees, name: $"next {index + 1}");
        sheet.PinAt(Anchor.Top, size: size, offset: new(x, -top));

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
        trail = progressArea.AddMilestoneProgressBar();
        trail.highlightsNextStop = true;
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

    /// <summary>Builds the part of the page that is shown while the player has no mission: the next chapter and its required level.</summary>
    void BuildNoMission(SceneObject parent)
    {
        nextChapterCharacter = BuildCharacter(parent);
        noMissionText = BuildSpeechBubble(parent, y: -84);
        requiredLevelCard = RequiredLevelCard.Build(parent, new(SheetWidth, 100));
        requiredLevelCard.PinAt(Anchor.TopLeft, size: new(SheetWidth, 100), offset: new(SheetX, -200));

        var column = AddRightColumn(parent);
        missionNextChapterUI = AddPostcard(column, width: 306);
        AddAllChaptersButton(column);
    }
}
