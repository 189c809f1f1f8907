namespace Vantor;

public static class WorkshopTextTableExtensions
{
    extension(TextTables)
    {
        public static string WorkshopsTableName => "WorkshopsLocalization";
    }
}
