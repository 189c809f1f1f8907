namespace Vantor.Server;

sealed class WorkshopLessons : ILessons
{
    public IEnumerable<Lesson> Lessons =>
    [
        new(TutorialStageType.College, 5, static fact => fact is ItemAppraised),
        new(TutorialStageType.Dismantle, 7, static fact => fact is MaterialsDismantled),
        new(TutorialStageType.Assemble, 9, static fact => fact is VehicleBuilt),
    ];

    public IEnumerable<FreeUse> FreeUses =>
    [
        new(TutorialFreeChargeType.CollegeHurryUp, TutorialStageType.College, EndpointType.PostCollegeHurryUpItem),
        new(TutorialFreeChargeType.DismantleItemHurryUp, TutorialStageType.Dismantle, EndpointType.PostDismantleItemHurryUp),
    ];
}
