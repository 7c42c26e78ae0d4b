/*
 * Splits a source file at its tabs into rows whose cells are looked up by the column names of the
 * first line. A row keeps its cells as they were written, so that At can count the characters
 * before a column, while the indexer trims what it hands out. Number and Numbers parse on each
 * call and throw a ContentException that points at the cell.
 */
namespace ContentBuilder;

/// <summary>A tab-separated table whose first line names the columns.</summary>
public sealed class Table
{
    readonly SourceFile file;
    readonly List<string> columns;

    public IReadOnlyList<string> Columns => columns;
    public IReadOnlyList<Row> Rows { get; }

    public Table(SourceFile file)
    {
        this.file = file;
        var lines = file.Lines().ToList();
        if (lines.Count == 0) throw new ContentException(ProblemCode.WrongValue, file.At(1), "the table is empty: its first line names the columns");
        columns = [.. lines[0].Text.Split('\t')];
        Rows = [.. lines.Skip(1).Select(line => new Row(this, line.Number, line.Text.Split('\t')))];
    }

    public sealed class Row(Table table, int line, string[] cells)
    {
        /// <summary>The cell's text; empty when the table has no such column.</summary>
        public string this[string column] => table.columns.IndexOf(column) is >= 0 and var i && i < cells.Length ? cells[i].Trim() : "";

        public Place At(string column)
        {
            // An unknown column has index -1, which becomes 0 here and gives the start of the
            // line. Each cell before counts its length and one tab: after "ab" and "c" the third
            // column is at 1 + 3 + 2 = 6.
            var before = cells.Take(Math.Max(0, table.columns.IndexOf(column)));
            return table.file.At(line, 1 + before.Sum(cell => cell.Length + 1));
        }

        public float? Number(string column)
        {
            var text = this[column];
            if (text == "") return null;
            return float.TryParse(text, out var number) ? number : throw new ContentException(ProblemCode.WrongValue, At(column), $"\"{text}\" is no number");
        }

        /// <summary>Several numbers in one cell; null when it is empty.</summary>
        public float[]? Numbers(string column, int count)
        {
            var text = this[column];
            if (text == "") return null;
            // A part that is no number becomes NaN, so the check below refuses it together with a
            // wrong count.
            var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(part => float.TryParse(part, out var n) ? n : float.NaN).ToArray();
            if (numbers.Length == count && !numbers.Any(float.IsNaN)) return numbers;
            throw new ContentException(ProblemCode.WrongValue, At(column), $"\"{text}\" should be {count} numbers");
        }
    }
}
