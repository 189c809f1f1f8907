namespace Vantor.UI;

partial class MissionController
{
    const float FigureSize = 420, SheetWidth = 452, SheetHeight = 266, NextSheetOffset = 32, CardWidth = 250;

    static readonly BoxStyle bubble = Theme.Card with { Radius = 22, Edge = 0 };

    public static UIPage Build(SceneObject parent)
    {
        var root = parent.Child("missions").FillParent();
        var page = root.Add<UIPage>();
        root.Add<MissionController>(controller =>
        {
            var missionPart = root.Child("mission").FillParent();
            controller.BuildPerson(missionPart);
            controller.BuildSheet(missionPart);
            controller.BuildChapter(missionPart);
            controller.missionTransition = missionPart.AddStaggeredTransition();
            var noMissionPart = root.Child("no mission").FillParent();
            controller.BuildNoMission(noMissionPart);
            controller.noMissionTransition = noMissionPart.AddStaggeredTransition();
            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(controller.OnEnterPage);
            page.onExitPage.Add(controller.OnClosePage);
        });
        return page;
    }

    /// <summary>Builds the character who asks for the mission, at the left edge of the page and in the same size as in dialogs.</summary>
    void BuildPerson(SceneObject parent)
    {
        person = BuildCharacter(parent);
        contextMissionText = BuildSpeechBubble(parent, 4);
    }

    static UICharacter BuildCharacter(SceneObject parent)
    {
        var person = parent.Person(CharacterType.NONE, size: FigureSize, framing: CharacterSize.HALF);
        person.onAwake = false;
        person.Object.PinAt(Vector2.Zero, new(FigureSize), new(-62, -26));
        return person;
    }

    static Text BuildSpeechBubble(SceneObject parent, float y)
    {
        var speech = parent.Child("speech").PinAt(new(0, 1), new(SheetWidth, 80), new(318, y));
        speech.Add<TextureLayer>();
        speech.AddBackground(bubble);
        speech.Child("tip").PinAt(new(0, 0.5f), new(22), new(-8, -6)).AddBackground(bubble with { Radius = 4, Shadow = 0 });
        speech.Find("tip")!.LocalAngles = new(0, 0, 45);
        var text = speech.Text("", Theme.Body with { Size = 19, MinSize = 13, Weight = FontWeight.SemiBold });
        text.Object.FillParent(14);
        return text;
    }

    void BuildSheet(SceneObject parent)
    {
        var stack = parent.Child("sheets").PinAt(new(0, 1), new(SheetWidth, 330), new(318, -90));
        nextMissions = [.. Enumerable.Range(0, 2).Select(index => BuildNextSheet(stack, index))];
        sheet = stack.PaperSheet(new(SheetWidth, SheetHeight), -0.8f);
        sheet.PinAt(new(0.5f, 1), new(SheetWidth, SheetHeight));
        var column = sheet.Column(null, Theme.SpacingXS, new Insets(20, 18, 20, 14), "content").FillParent();
        column.Row(row =>
        {
            description = row.Text("", Theme.Heading with { Size = 23, MinSize = 15 });
            description.Object.SetSize(height: 56, grow: 1);
            hardTag = row.Child("hard").SetSize(64, 26);
            hardTag.AddBackground(Theme.Badge with { Border = 0, Radius = 8 });
            hardTag.Text(new LocalizedText(Texts.HubTasks, "hard"), Theme.TextOnGlass with { Size = 14 }).Object.FillParent(4);
        }).CentreChildren();
        missionBar = column.ValueBar(Theme.Green, Theme.GreenBelow);
        var rewardsArea = column.Child("rewards").SetSize(height: 74);
        rewardsView = rewardsArea.RewardsGrid();
        rewardsView.Object.PinAt(new(0.5f), new(SheetWidth, 92));
        rewardsView.Object.LocalScale = new(0.78f);
        column.Row(row =>
        {
            goButton = row.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "go"), GoToMission, height: 54).PressOnEnter();
            TutorialReferencesController.On(goButton.Object, TutorialStageType.Mission, "Go there");
            collectButton = row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.HubTasks, "collect"), Collect, height: 54).PressOnEnter();
            collectAdButton = row.AdButton("", AdLocations.MissionReward, 200);
            collectAdButton.FillAdButton(CollectWithAD, AdLocations.MissionReward,
                TextFormat.Fill(StringTables.Get(Texts.Missions, "collect_ad_button"),
                    DataContainers.Get<SettingsEconomyConfigScriptable>().Data.missionRewardMultiplier?.adMultiplier));
        }, name: "buttons").Get<RowLayout>()!.DistributesSpace = true;
        stamp = sheet.DoneStamp(new(190, 92), 38);
        stamp.PinAt(new(0.5f), new(190, 92), new(90, 30));
    }

    /// <summary>Builds the pale sheet of a later mission, which is partly covered by the sheet of the current one.</summary>
    static Text BuildNextSheet(SceneObject stack, int index)
    {
        var next = stack.PaperSheet(new(SheetWidth - 30, 120), index == 0 ? 1.2f : -1, $"next {index + 1}");
        next.PinAt(new(0.5f, 1), new(SheetWidth - 30 - 26 * index, 120), new(index == 0 ? 6 : -4, -(SheetHeight - 82) - NextSheetOffset * index));
        next.SetAsFirstSibling();
        next.Add<CanvasGroup>(static group => (group.Alpha, group.CatchesTouches) = (0.78f, false));
        var text = next.Text("", Theme.Label with { Size = 16, Align = TextAlign.Centre, Wraps = false });
        text.Object.PinAt(new(0.5f, 0), new(SheetWidth - 100, 26), new(0, 8));
        return text;
    }

    void BuildChapter(SceneObject parent)
    {
        (var side, missionChapterUI) = BuildPostcard(parent, CardWidth);
        var trailArea = side.Child("way").SetSize(300, 56);
        trail = trailArea.Trail();
        trail.highlightsNextStop = true;
        trail.Object.PinAt(new(0.5f), new(300, 46));
        BuildPostcardsButton(side);
    }

    static (SceneObject Side, UIMissionChapter Card) BuildPostcard(SceneObject parent, float width)
    {
        var side = parent.Column(null, Theme.SpacingXS, name: "chapter").PinAt(new(1, 1), new(310, 436), new(-6, 2));
        side.Get<ColumnLayout>()!.Alignment = new(0.5f, 1);
        side.Get<ColumnLayout>()!.StretchesChildren = false;
        var letters = Theme.TextOnColour(17, Colour.FromHex("6B4526")) with { Wraps = false };
        var number = side.Text("", letters);
        number.Object.SetSize(310, 24);
        var name = side.Text("", letters with { Size = 27, MinSize = 17 });
        name.Object.SetSize(310, 36);
        var card = side.Postcard(width, chapter => (chapter.chapterTitleText, chapter.chapterSubTtitleText) = (number, name));
        card.Object.LocalAngles = new(0, 0, 2);
        return (side, card);
    }

    static void BuildPostcardsButton(SceneObject side) =>
        side.ActionButton(ButtonStyle.See, new LocalizedText(Texts.HubTasks, "all_chapters"),
            static () => Send(new TriggerOpenPopup(MissionChaptersPageView.PageName, closeCurrentOpenPopup: true)), width: 250, height: 50);

    void BuildNoMission(SceneObject parent)
    {
        nextPerson = BuildCharacter(parent);
        noMissionText = BuildSpeechBubble(parent, -84);
        nextLevel = RequiredLevelCard.Build(parent, new(SheetWidth, 100));
        nextLevel.Object.PinAt(new(0, 1), new(SheetWidth, 100), new(318, -200));
        (var side, missionNextChapterUI) = BuildPostcard(parent, 306);
        BuildPostcardsButton(side);
    }
}
