namespace Vantor.Assemble;

/// <summary>Names of the sub-pages in a vehicle hall.</summary>
static class AssemblePages
{
    public const string Slots = "ASSEMBLE_SLOTS", Frames = "ASSEMBLE_FRAMES",
        Analysis = "ASSEMBLE_ANALYSIS", Parts = "ASSEMBLE_PARTS", Reveal = "ASSEMBLE_REVEAL";
}
