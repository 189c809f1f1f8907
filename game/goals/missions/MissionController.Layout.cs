namespace Vantor.UI;

partial class MissionController
{
    const float Person = 420, SheetWidth = 452, SheetHeight = 266, NextHeight = 32, CardWidth = 250;

    static readonly BoxStyle bubble = Theme.Card with { Radius = 22, Edge = 0 };

    public static UIPage Build(SceneObject place)
    {
        var home = place.Child("missions").Filling();
        var page = home.Add<UIPage>();
        home.Add<MissionController>(one =>
        {
            var with = home.Child("mission").Filling();
            one.BuildPerson(with);
            one.BuildSheet(with);
            one.BuildChapter(with);
            one.missionTransition = with.InParts();
            var without = home.Child("no mission").Filling();
            one.BuildNoMission(without);
            one.noMissionTransition = without.InParts();
            page.transitions = [home.InParts()];
            page.onEnterPage.Add(one.OnEnterPage);
            page.onExitPage.Add(one.OnClosePage);
        });
        return page;
    }

    /// <summary>Creates the character at the left edge, in the same size as in dialogues.</summary>
    void BuildPerson(SceneObject home)
    {
        person = Lean(home);
        contextMissionText = Speech(home, 4);
    }

    static UICharacter Lean(SceneObject home)
    {
        var person = home.Person(CharacterType.NONE, size: Person, framing: CharacterSize.HALF);
        person.onAwake = false;
        person.Object.Pinned(Vector2.Zero, new(Person), new(-62, -26));
        return person;
    }

    static Text Speech(SceneObject home, float up)
    {
        var speech = home.Child("speech").Pinned(new(0, 1), new(SheetWidth, 80), new(318, up));
        speech.Add<Layer>();
        speech.Painted(bubble);
        speech.Child("tip").Pinned(new(0, 0.5f), new(22), new(-8, -6)).Painted(bubble with { Radius = 4, Shadow = 0 });
        speech.Find("tip")!.LocalAngles = new(0, 0, 45);
        var words = speech.Text("", Theme.Body with { Size = 19, MinSize = 13, Weight = FontWeight.SemiBold });
        words.Object.Filling(14);
        return words;
    }

    void BuildSheet(SceneObject home)
    {
        var stack = home.Child("sheets").Pinned(new(0, 1), new(SheetWidth, 330), new(318, -90));
        nextMissions = [.. Enumerable.Range(0, 2).Select(index => BuildNext(stack, index))];
        sheet = stack.Sheet(new(SheetWidth, SheetHeight), -0.8f);
        sheet.Pinned(new(0.5f, 1), new(SheetWidth, SheetHeight));
        var column = sheet.Column(null, Theme.Gap, new Edges(20, 18, 20, 14), "content").Filling();
        column.Row(row =>
        {
            description = row.Text("", Theme.Heading with { Size = 23, MinSize = 15 });
            description.Object.Sized(height: 56, grow: 1);
            hardTag = row.Child("hard").Sized(64, 26);
            hardTag.Painted(Theme.Badge with { Border = 0, Radius = 8 });
            hardTag.Text(new LocalizedText(Texts.HubTasks, "hard"), Theme.OnGlass with { Size = 14 }).Object.Filling(4);
        }).Centred();
        missionBar = column.ValueBar(Theme.Green, Theme.GreenBelow);
        var gains = column.Child("rewards").Sized(height: 74);
        rewardsView = gains.RewardsGrid();
        rewardsView.Object.Pinned(new(0.5f), new(SheetWidth, 92));
        rewardsView.Object.LocalScale = new(0.78f);
        column.Row(row =>
        {
            goButton = row.ActionButton(Style.Go, new LocalizedText(Texts.HubTasks, "go"), GoToMission, height: 54).OnEnter();
            TutorialReferencesController.On(goButton.Object, TutorialStageType.Mission, "Go there");
            collectButton = row.ActionButton(Style.Buy, new LocalizedText(Texts.HubTasks, "collect"), Collect, height: 54).OnEnter();
            collectAdButton = row.AdButton("", AdLocations.Mission, 200);
            collectAdButton.FillAdButton(CollectWithAD, AdLocations.Mission,
                TextFormat.Fill(StringTables.Get(Texts.Missions, "collect_ad_button"), Containers.Get<SettingsEconomyConfigScriptable>().Data.missionRewardMultiplier?.adMultiplier));
        }, name: "buttons").Get<RowGroup>()!.Spreads = true;
        stamp = sheet.Stamp(new(190, 92), 38);
        stamp.Pinned(new(0.5f), new(190, 92), new(90, 30));
    }

    /// <summary>Creates the pale sheet of a following mission, below the current one.</summary>
    static Text BuildNext(SceneObject stack, int index)
    {
        var next = stack.Sheet(new(SheetWidth - 30, 120), index == 0 ? 1.2f : -1, $"next {index + 1}");
        next.Pinned(new(0.5f, 1), new(SheetWidth - 30 - 26 * index, 120), new(index == 0 ? 6 : -4, -(SheetHeight - 82) - NextHeight * index));
        next.SetAsFirstSibling();
        next.Add<CanvasGroup>(static group => (group.Alpha, group.BlocksRays) = (0.78f, false));
        var text = next.Text("", Theme.Label with { Size = 16, Align = TextAlign.Centre, Wraps = false });
        text.Object.Pinned(new(0.5f, 0), new(SheetWidth - 100, 26), new(0, 8));
        return text;
    }

    void BuildChapter(SceneObject home)
    {
        (var side, missionChapterUI) = Chapter(home, CardWidth);
        var way = side.Child("way").Sized(300, 56);
        trail = way.Trail();
        trail.marksNext = true;
        trail.Object.Pinned(new(0.5f), new(300, 46));
        AllPostcards(side);
    }

    static (SceneObject Side, UIMissionChapter Card) Chapter(SceneObject home, float width)
    {
        var side = home.Column(null, Theme.Gap, name: "chapter").Pinned(new(1, 1), new(310, 436), new(-6, 2));
        side.Get<ColumnGroup>()!.Alignment = new(0.5f, 1);
        side.Get<ColumnGroup>()!.Stretches = false;
        var letters = Theme.OnColour(17, Colour.FromHex("6B4526")) with { Wraps = false };
        var number = side.Text("", letters);
        number.Object.Sized(310, 24);
        var name = side.Text("", letters with { Size = 27, MinSize = 17 });
        name.Object.Sized(310, 36);
        var card = side.Postcard(width, chapter => (chapter.chapterTitleText, chapter.chapterSubTtitleText) = (number, name));
        card.Object.LocalAngles = new(0, 0, 2);
        return (side, card);
    }

    static void AllPostcards(SceneObject side) =>
        side.ActionButton(Style.See, new LocalizedText(Texts.HubTasks, "all_chapters"), static () => Send(new TriggerOpenPopup(MissionChaptersPageView.PageName, closeCurrentOpenPopup: true)), width: 250, height: 50);

    void BuildNoMission(SceneObject home)
    {
        nextPerson = Lean(home);
        noMissionText = Speech(home, -84);
        nextLevel = LevelSheet.Build(home, new(SheetWidth, 100));
        nextLevel.Object.Pinned(new(0, 1), new(SheetWidth, 100), new(318, -200));
        (var side, missionNextChapterUI) = Chapter(home, 306);
        AllPostcards(side);
    }
}
