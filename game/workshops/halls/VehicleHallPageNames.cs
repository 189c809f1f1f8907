namespace Vantor.Assemble;

/// <summary>Names of the sub-pages in a vehicle hall.</summary>
static class VehicleHallPageNames
{
    public const string SlotSelection = "ASSEMBLE_SLOTS", FrameSelection = "ASSEMBLE_FRAMES",
        FrameAnalysis = "ASSEMBLE_ANALYSIS", PartAssembly = "ASSEMBLE_PARTS", VehicleReveal = "ASSEMBLE_REVEAL";
}
