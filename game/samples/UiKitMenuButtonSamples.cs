using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with menu buttons on the sample page of the interface kit.</summary>
static class UiKitMenuButtonSamples
{
    public static void Build(SceneObject panel)
    {
        panel.AddRow(static row =>
        {
            var league = row.AddFeatureButton("league", GetUiKitText("league"));
            league.SetRequirements(new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" },
                setCanUnlock: true);
            var season = row.AddFeatureButton("season", GetUiKitText("season"));
            season.SetNoticeOn();
            foreach (var open in (FeatureButtonUI[])[season, row.AddFeatureButton("daily", GetUiKitText("daily"))])
                open.SetCanUnlock();
        });
        panel.AddRow(static row =>
        {
            row.AddColumn(static menu =>
            {
                var buttons = new List<MenuButtonSample>();
                foreach (var (icon, text) in new[] { ("toolbox", GetUiKitText("workshop")),
                    ("paint", GetUiKitText("colours")), ("book", GetUiKitText("catalogue")) })
                    buttons.Add(menu.AddSideButton<MenuButtonSample>(icon, text, button =>
                    {
                        button.MenuType = text;
                        button.AllButtonsInMenu = buttons;
                    }));
                buttons[0].OnClick();
            }, Theme.SpacingXS, name: "menu");
            row.AddSunkenPanel(static well =>
            {
                var finds = new[] { "toy_train", "royal_crown", "jade_frog" };
                Image picture = null!;
                well.AlignChildren(Anchor.Centre);
                well.AddIconTabs(("home", () => Show(0)), ("store", () => Show(1)), ("globe", () => Show(2)));
                picture = well.AddPicture(Icons.GetPortrait(finds[0]), 100);

                void Show(int find) => picture.Picture = Icons.GetPortrait(finds[find]);
            }).SetSize(grow: 1);
        }, Theme.SpacingM);
        panel.AddChoiceRow([GetUiKitText("newest"), GetUiKitText("dearest"), GetUiKitText("rarest"), GetUiKitText("by_name")], static _ => { });
    }

    sealed class MenuButtonSample : SideMainButtonAnimation
    {
        public string MenuType = "";
        public List<MenuButtonSample> AllButtonsInMenu = [];

        public override void OnClick() => AllButtonsInMenu.ForEach(button => button.SetSelected(MenuType, 0.25f));

        public override bool CheckIfSelected(string menuType) => menuType == MenuType;
    }
}
