namespace Vantor.Server;

sealed class WorkshopLessons : ILessons
{
    public IEnumerable<Lesson> Lessons =>
    [
        new(TutorialStageType.College, 5, static playerEvent => playerEvent is ItemAppraised),
        new(TutorialStageType.Dismantle, 7, static playerEvent => playerEvent is MaterialsDismantled),
        new(TutorialStageType.Assemble, 9, static playerEvent => playerEvent is VehicleBuilt),
    ];

    public IEnumerable<FreeUse> FreeUses =>
    [
        new(TutorialFreeChargeType.CollegeHurryUp, TutorialStageType.College, EndpointType.PostCollegeHurryUpItem),
        new(TutorialFreeChargeType.DismantleItemHurryUp, TutorialStageType.Dismantle, EndpointType.PostDismantleItemHurryUp),
    ];
}
