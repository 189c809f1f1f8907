using static Vantor.CityPanelFactory;
using static Vantor.BuildingMenuPartFactory;

namespace Vantor;

public partial class CitySubMenuView
{
    SceneObject maintenanceView = null!, buttons = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("about a building").FillParent();
        var view = root.Add<CitySubMenuView>();
        var transition = root.AddSidePanelWithTransition(view.BuildPanel, view.Close);
        view.buildingNameText = GetPanelTitleLabel(root);

        view.subMenuPage = root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.BuildingSubMenu];
            page.transitions = [transition];
        });
        view.subMenuPage.onEnterPage.Add(view.Fill);
        view.AddDamageSubPage(root);
        return view.subMenuPage;
    }

    /// <summary>Lets events open and close the part about damage.</summary>
    void AddDamageSubPage(SceneObject parent) => parent.Add<UISubPagesController>(controller =>
    {
        controller.ownerPage = subMenuPage;
        controller.listenToGlobalEvents = true;
        controller.controlledPages = [MakeSubPage(maintenanceView, MaintenanceSubPage)];
    });

    void BuildPanel(SceneObject body)
    {
        levelText = body.AddEmptyText(Theme.Heading with { FontSize = 20, Align = TextAlign.Centre });
        buildingDescriptionText = body.AddEmptyText(Theme.Message);
        collectPerTimeContent = body.AddRow(BuildIncomeRow);

        // an intact building shows its net worth here, and a damaged one its damage
        normalObj = [body.AddColumn(BuildNetworthPart, Theme.SpacingXS)];
        maintenanceObj = [body.AddColumn(BuildDamagePart)];

        repairButton = body.AddCostButton("", name: "mend");
        repairButton.buttonUI.PressOnEnterKey();
        buttons = body.AddRow(AddButtons);
    }

    void BuildIncomeRow(SceneObject row)
    {
        row.AlignChildren(Anchor.Centre);
        row.AddText(GetCityText("earns"), Theme.Label with { FontSize = 16, Wraps = false });
        collectText = row.AddEmptyText(Theme.Number with { FontSize = 20 });
        timeText = row.AddEmptyText(Theme.Number with { FontSize = 20 });
    }

    void BuildNetworthPart(SceneObject column)
    {
        column.AddText(GetCityText("worth"), Theme.Label);
        networthBar = column.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
    }

    void BuildDamagePart(SceneObject column) =>
        maintenanceView = column.AddColumn(static notice => notice.AddText(GetCityText("maintenance_text"), Theme.Message));

    void AddButtons(SceneObject row)
    {
        enterButton = row.AddActionButton(ButtonStyle.Accent, GetCityText("enter"), EnterBuilding).PressOnEnterKey().Object;

        upgradeContent = row.AddRow().SetSize(grow: 1);
        upgradeButton = upgradeContent.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "upgrade_button"), EnterUpgrade).Object;
        upgradeNotification = upgradeButton.AddExclamationBadge();

        benefitsButton = row.AddActionButton(ButtonStyle.Navigation, GetCityText("benefits_title"),
            static () => CityPages.OpenPopup(CityPages.BuildingBenefits)).Object;
        customizeButton = row.AddActionButton(ButtonStyle.Navigation, GetCityText("customise"), EnterCustomize).Object;
        customizeNotifyObj = customizeButton.AddExclamationBadge();

        archiveButton = row.AddActionButton(ButtonStyle.Secondary, GetCityText("put_away"), ArchiveBuilding).Object;
        seeBuildButton = row.AddActionButton(ButtonStyle.Navigation, GetCityText("see_work"), EnterPageBuild).Object;
    }
}
