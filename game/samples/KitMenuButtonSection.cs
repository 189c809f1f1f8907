using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with menu buttons on the sample page of the interface kit.</summary>
static class KitMenuButtonSection
{
    public static void Build(SceneObject panel)
    {
        panel.Row(static row =>
        {
            var league = row.FeatureButton("league", Say("league"));
            league.SetRequirements(new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" },
                setCanUnlock: true);
            var season = row.FeatureButton("season", Say("season"));
            season.SetNoticeOn();
            foreach (var open in (FeatureButtonUI[])[season, row.FeatureButton("daily", Say("daily"))])
                open.SetCanUnlock();
        });
        panel.Row(static row =>
        {
            row.Column(static menu =>
            {
                var buttons = new List<MenuButton>();
                foreach (var (icon, text) in new[] { ("toolbox", Say("workshop")), ("paint", Say("colours")), ("book", Say("catalogue")) })
                    buttons.Add(menu.SideButton<MenuButton>(icon, text, button =>
                    {
                        button.Menu = text;
                        button.All = buttons;
                    }));
                buttons[0].OnClick();
            }, Theme.SpacingXS, name: "menu");
            row.SunkenPanel(static well =>
            {
                var finds = new[] { "toy_train", "royal_crown", "jade_frog" };
                Image picture = null!;
                well.Get<ColumnLayout>()!.StretchesChildren = false;
                well.Get<ColumnLayout>()!.Alignment = new(0.5f);
                well.Switcher(("home", () => Show(0)), ("store", () => Show(1)), ("globe", () => Show(2)));
                picture = well.Picture(Icons.Portrait(finds[0]), 100);

                void Show(int find) => picture.Picture = Icons.Portrait(finds[find]);
            }).SetSize(grow: 1);
        }, Theme.SpacingM);
        panel.Chips([Say("newest"), Say("dearest"), Say("rarest"), Say("by_name")], static _ => { });
    }

    sealed class MenuButton : SideMainButtonAnimation
    {
        public string Menu = "";
        public List<MenuButton> All = [];

        public override void OnClick() => All.ForEach(button => button.SetSelected(Menu, 0.25f));

        public override bool CheckIfSelected(string menuType) => menuType == Menu;
    }
}
