namespace Vantor.Assemble;

/// <summary>The sub-pages of a hall.</summary>
static class AssemblePages
{
    public const string Slots = "ASSEMBLE_SLOTS", Frames = "ASSEMBLE_FRAMES",
        Analysis = "ASSEMBLE_ANALYSIS", Parts = "ASSEMBLE_PARTS", Reveal = "ASSEMBLE_REVEAL";
}
