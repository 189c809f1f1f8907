using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with menu buttons on the sample page of the interface kit.</summary>
static class KitMenuButtonSection
{
    public static void Build(SceneObject panel)
    {
        panel.AddRow(static row =>
        {
            var league = row.AddFeatureButton("league", GetKitText("league"));
            league.SetRequirements(new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" },
                setCanUnlock: true);
            var season = row.AddFeatureButton("season", GetKitText("season"));
            season.SetNoticeOn();
            foreach (var open in (FeatureButtonUI[])[season, row.AddFeatureButton("daily", GetKitText("daily"))])
                open.SetCanUnlock();
        });
        panel.AddRow(static row =>
        {
            row.AddColumn(static menu =>
            {
                var buttons = new List<MenuButton>();
                foreach (var (icon, text) in new[] { ("toolbox", GetKitText("workshop")), ("paint", GetKitText("colours")), ("book", GetKitText("catalogue")) })
                    buttons.Add(menu.AddSideButton<MenuButton>(icon, text, button =>
                    {
                        button.Menu = text;
                        button.All = buttons;
                    }));
                buttons[0].OnClick();
            }, Theme.SpacingXS, name: "menu");
            row.AddSunkenPanel(static well =>
            {
                var finds = new[] { "toy_train", "royal_crown", "jade_frog" };
                Image picture = null!;
                well.Get<ColumnLayout>()!.StretchesChildren = false;
                well.Get<ColumnLayout>()!.Alignment = new(0.5f);
                well.AddIconSwitcher(("home", () => Show(0)), ("store", () => Show(1)), ("globe", () => Show(2)));
                picture = well.AddPicture(Icons.GetPortrait(finds[0]), 100);

                void Show(int find) => picture.Picture = Icons.GetPortrait(finds[find]);
            }).SetSize(grow: 1);
        }, Theme.SpacingM);
        panel.AddChoiceRow([GetKitText("newest"), GetKitText("dearest"), GetKitText("rarest"), GetKitText("by_name")], static _ => { });
    }

    sealed class MenuButton : SideMainButtonAnimation
    {
        public string Menu = "";
        public List<MenuButton> All = [];

        public override void OnClick() => All.ForEach(button => button.SetSelected(Menu, 0.25f));

        public override bool CheckIfSelected(string menuType) => menuType == Menu;
    }
}
