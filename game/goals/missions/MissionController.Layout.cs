namespace Vantor.UI;

partial class MissionController
{
    const float CharacterHeight = 420, SheetWidth = 452, SheetHeight = 266, NextSheetOffset = 32, PostcardWidth = 250;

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
        contextMissionText = BuildSpeechBubble(parent, 4);
    }

    static UICharacter BuildCharacter(SceneObject parent)
    {
        var person = parent.AddCharacter(CharacterType.NONE, size: CharacterHeight, framing: CharacterSize.HALF);
        person.onAwake = false;
        person.PinAt(Anchor.BottomLeft, size: new(CharacterHeight), offset: new(-62, -26));
        return person;
    }

    static Text BuildSpeechBubble(SceneObject parent, float y)
    {
        var speech = parent.AddChild("speech").PinAt(Anchor.TopLeft, size: new(SheetWidth, 80), offset: new(318, y));
        speech.Add<CachedUiLayer>();
        speech.AddBackground(speechBubbleStyle);
        speech.AddChild("tip").PinAt(Anchor.Left, new(22), new(-8, -6)).AddBackground(speechBubbleStyle with { CornerRadius = 4, ShadowWidth = 0 });
        speech.Find("tip")!.LocalEulerAngles = new(0, 0, 45);
        var text = speech.AddEmptyText(Theme.Body with { FontSize = 19, MinFontSize = 13, Weight = FontWeight.SemiBold });
        text.FillParent(14);
        return text;
    }

    void BuildSheet(SceneObject parent)
    {
        var stack = parent.AddChild("sheets").PinAt(Anchor.TopLeft, size: new(SheetWidth, 330), offset: new(318, -90));
        nextMissionTexts = [.. Enumerable.Range(0, 2).Select(index => BuildNextSheet(stack, index))];
        missionSheet = stack.AddPaperSheet(new(SheetWidth, SheetHeight), -0.8f);
        missionSheet.PinAt(Anchor.Top, size: new(SheetWidth, SheetHeight));
        var column = missionSheet.AddColumn(spacing: Theme.SpacingXS, padding: new Insets(20, 18, 20, 14), name: "content").FillParent();
        column.AddRow(row =>
        {
            descriptionText = row.AddEmptyText(Theme.Heading with { FontSize = 23, MinFontSize = 15 });
            descriptionText.Object.SetSize(height: 56, grow: 1);
            hardTag = row.AddChild("hard").SetSize(64, 26);
            hardTag.AddBackground(Theme.Badge with { BorderWidth = 0, CornerRadius = 8 });
            hardTag.AddText(new LocalizedText(TextTables.HubTasks, "hard"), Theme.TextOnGlass with { FontSize = 14 }).FillParent(4);
        }).CentreChildrenVertically();
        missionBar = column.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        var rewardsArea = column.AddChild("rewards").SetSize(height: 74);
        rewardsView = rewardsArea.AddRewardsGrid();
        rewardsView.PinAt(Anchor.Centre, size: new(SheetWidth, 92));
        rewardsView.Object.LocalScale = new(0.78f);
        column.AddRow(row =>
        {
            goButton = row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HubTasks, "go"), GoToMission, height: 54).PressOnEnterKey();
            TutorialReferencesController.AddTo(goButton.Object, TutorialStageType.Mission, "Go there");
            collectButton = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.HubTasks, "collect"), Collect, height: 54).PressOnEnterKey();
            collectAdButton = row.AddAdButton("", AdLocationIds.MissionReward, 200);
            collectAdButton.FillAdButton(CollectWithAD, AdLocationIds.MissionReward,
                TextFormat.FillPlaceholders(StringTables.Get(TextTables.Missions, "collect_ad_button"),
                    GameData.EconomySettings.missionRewardMultiplier?.adMultiplier));
        }, name: "buttons").ShareWidthAmongChildren();
        doneStamp = missionSheet.AddDoneStamp(new(190, 92), 38);
        doneStamp.PinAt(Anchor.Centre, size: new(190, 92), offset: new(90, 30));
    }

    /// <summary>Builds the pale sheet of a later mission, which is partly covered by the sheet of the current one.</summary>
    static Text BuildNextSheet(SceneObject stack, int index)
    {
        var next = stack.AddPaperSheet(new(SheetWidth - 30, 120), index == 0 ? 1.2f : -1, $"next {index + 1}");
        next.PinAt(Anchor.Top, size: new(SheetWidth - 30 - 26 * index, 120), offset: new(index == 0 ? 6 : -4, -(SheetHeight - 82) - NextSheetOffset * index));
        next.SetAsFirstSibling();
        next.Add<CanvasGroup>(static group => (group.Alpha, group.CatchesTouches) = (0.78f, false));
        var text = next.AddEmptyText(Theme.Label with { FontSize = 16, Align = TextAlign.Centre, Wraps = false });
        text.PinAt(Anchor.Bottom, size: new(SheetWidth - 100, 26), offset: new(0, 8));
        return text;
    }

    void BuildChapterColumn(SceneObject parent)
    {
        (var side, missionChapterUI) = BuildPostcard(parent, PostcardWidth);
        var trailArea = side.AddChild("way").SetSize(300, 56);
        trail = trailArea.AddMilestoneProgressBar();
        trail.highlightsNextStop = true;
        trail.PinAt(Anchor.Centre, size: new(300, 46));
        BuildPostcardsButton(side);
    }

    static (SceneObject Side, UIMissionChapter Card) BuildPostcard(SceneObject parent, float width)
    {
        var side = parent.AddColumn(spacing: Theme.SpacingXS, name: "chapter").PinAt(Anchor.TopRight, size: new(310, 436), offset: new(-6, 2));
        side.AlignChildren(Anchor.Top);
        var letters = Theme.CreateTextOnColour(17, Colour.FromHex("6B4526")) with { Wraps = false };
        var number = side.AddEmptyText(letters);
        number.Object.SetSize(310, 24);
        var name = side.AddEmptyText(letters with { FontSize = 27, MinFontSize = 17 });
        name.Object.SetSize(310, 36);
        var card = side.AddMissionChapterPostcard(width, chapter => (chapter.chapterTitleText, chapter.chapterSubTtitleText) = (number, name));
        card.Object.LocalEulerAngles = new(0, 0, 2);
        return (side, card);
    }

    static void BuildPostcardsButton(SceneObject side) =>
        side.AddActionButton(ButtonStyle.Navigation, new LocalizedText(TextTables.HubTasks, "all_chapters"),
            static () => Send(new TriggerOpenPopup(MissionChaptersPageView.PageName, closeCurrentOpenPopup: true)), width: 250, height: 50);

    void BuildNoMission(SceneObject parent)
    {
        nextChapterCharacter = BuildCharacter(parent);
        noMissionText = BuildSpeechBubble(parent, -84);
        requiredLevelCard = RequiredLevelCard.Build(parent, new(SheetWidth, 100));
        requiredLevelCard.PinAt(Anchor.TopLeft, size: new(SheetWidth, 100), offset: new(318, -200));
        (var side, missionNextChapterUI) = BuildPostcard(parent, 306);
        BuildPostcardsButton(side);
    }
}
