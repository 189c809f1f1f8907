using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with menu buttons on the sample page of the interface kit.</summary>
static class UiKitMenuButtonSamples
{
    public static void Build(SceneObject panel)
    {
        panel.AddRow(AddFeatureButtons);
        panel.AddRow(static row =>
        {
            row.AddColumn(AddSideMenu, Theme.SpacingXS, name: "menu");
            row.AddSunkenPanel(AddTabsWithPicture).SetSize(grow: 1);
        }, Theme.SpacingM);

        // a selected option has no effect on this sample page
        string[] sortOptions = [GetUiKitText("newest"), GetUiKitText("dearest"), GetUiKitText("rarest"), GetUiKitText("by_name")];
        panel.AddChoiceRow(sortOptions, onSelected: static _ => { });
    }

    /// <summary>Adds a locked button, one with a notice, and a usual one.</summary>
    static void AddFeatureButtons(SceneObject row)
    {
        // this button stays locked until the player reaches level 99
        var league = row.AddFeatureButton("league", GetUiKitText("league"));
        var level99 = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" };
        league.SetRequirements(level99, setCanUnlock: true);

        // the other buttons have no requirements, so they are unlocked
        var season = row.AddFeatureButton("season", GetUiKitText("season"));
        season.SetCanUnlock();
        season.SetNoticeOn();

        var daily = row.AddFeatureButton("daily", GetUiKitText("daily"));
        daily.SetCanUnlock();
    }

    /// <summary>Adds three buttons, of which one is selected.</summary>
    static void AddSideMenu(SceneObject column)
    {
        var buttons = new List<MenuButtonSample>();
        AddButton("toolbox", GetUiKitText("workshop"));
        AddButton("paint", GetUiKitText("colours"));
        AddButton("book", GetUiKitText("catalogue"));

        // selects the first button, as if the player had tapped it
        buttons[0].OnClick();

        void AddButton(string icon, string text) => buttons.Add(column.AddSideButton<MenuButtonSample>(icon, text, button =>
        {
            button.MenuType = text;
            button.AllButtonsInMenu = buttons;
        }));
    }

    /// <summary>Adds three tabs, and below them a picture that belongs to the selected tab.</summary>
    static void AddTabsWithPicture(SceneObject panel)
    {
        Image picture = null!;
        panel.AlignChildren(Anchor.Centre);
        panel.AddIconTabs(("home", () => Show("toy_train")), ("store", () => Show("royal_crown")), ("globe", () => Show("jade_frog")));
        picture = panel.AddPicture(Icons.GetModelPicture("toy_train"), 100);

        void Show(string pictureName) => picture.Picture = Icons.GetModelPicture(pictureName);
    }

    sealed class MenuButtonSample : SideMainButtonAnimation
    {
        public string MenuType = "";
        public List<MenuButtonSample> AllButtonsInMenu = [];

        public override void OnClick() => AllButtonsInMenu.ForEach(button => button.SetSelected(MenuType, 0.25f));

        public override bool CheckIfSelected(string menuType) => menuType == MenuType;
    }
}
